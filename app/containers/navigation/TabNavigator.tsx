import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { StyleSheet, Text } from 'react-native';
import { useSelector } from 'react-redux';
import type { IconName } from '#/assets/icons';
import { colors } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';
import { unreadBadge } from '#/domain/messages';
import { t } from '#/i18n/t';
import { isTablet } from '#/platform/device';
import type { RootState } from '#/state';

type TabProps = { focused: boolean; color: string };

/** The focused tab shows its picture alone. */
const TabLabel = ({ focused, color, text, marginLeft }: TabProps & { text: string; marginLeft: number }) =>
  focused ? null : <Text style={[isTablet ? styles.tabletLabel : styles.label, { color, marginLeft }]}>{text}</Text>;

const TabIcon = ({ focused, color, name, sizes }: TabProps & { name: IconName; sizes: [number, number] }) => {
  const Icon = AppIcon[name];
  return <Icon size={sizes[focused ? 0 : 1]} color={color} />;
};

const Tab = createBottomTabNavigator();
const home = () => (require('#/pages/home/HomeScreen') as typeof import('#/pages/home/HomeScreen')).default;
const message = () => (require('#/pages/message/MessagePage') as typeof import('#/pages/message/MessagePage')).default;
const mine = () => (require('#/pages/mine/MineScreen') as typeof import('#/pages/mine/MineScreen')).default;
const helper = () => (require('#/pages/media/HelperPage') as typeof import('#/pages/media/HelperPage')).default;

type TabName = 'Home' | 'Message' | 'Mine' | 'Helper';

const tab = (name: TabName, picture: IconName, sizes: [number, number] = [24, 16], space = isTablet ? 15 : 0) => {
  const text = t(`app:containers.sub_page.navigator.TabNavigator.${name}.title`);
  return {
    tabBarAccessibilityLabel: text,
    tabBarLabel: (props: TabProps) => <TabLabel {...props} text={text} marginLeft={space} />,
    tabBarIcon: (props: TabProps) => <TabIcon {...props} name={picture} sizes={sizes} />,
  };
};

export default function TabNavigator() {
  const unread = useSelector((state: RootState) => state.message.msgCountInfo.msg_total_count);
  const besideBadge = unread >= 100 ? 50 : unread >= 10 ? 35 : unread > 0 ? 25 : 15;
  return (
    <Tab.Navigator
      initialRouteName="Home"
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.BLUE,
        tabBarInactiveTintColor: colors.PLACEHOLDER,
      }}
    >
      <Tab.Screen name="Home" getComponent={home} options={tab('Home', 'home')} />
      <Tab.Screen
        name="Message"
        getComponent={message}
        options={{
          ...tab('Message', 'message', undefined, isTablet ? besideBadge : 0),
          tabBarBadge: unreadBadge(unread),
        }}
      />
      <Tab.Screen name="Mine" getComponent={mine} options={tab('Mine', 'user')} />
      <Tab.Screen name="Helper" getComponent={helper} options={tab('Helper', 'discuss_board', [30, 20])} />
    </Tab.Navigator>
  );
}

const styles = StyleSheet.create({
  label: { fontSize: 10, marginBottom: 4 },
  tabletLabel: { fontSize: 12 },
});
