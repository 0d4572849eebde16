import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useIsFocused } from '@react-navigation/native';
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { type ReactNode, startTransition, useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { underWhite } from '#/assets/contrast';
import type { IconName } from '#/assets/icons';
import { colors } from '#/assets/theme';
import { AppIcon, browserOnly, CustomFastImage, LoadingView, useOnStale } from '#/components';
import { unreadBadge } from '#/domain/messages';
import { t } from '#/i18n/t';
import { isTablet } from '#/platform/device';
import { inert } from '#/platform/focus';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';

type TabProps = { focused: boolean; color: string };

/** The focused tab shows its picture alone. */
const TabLabel = ({ focused, color, text, marginLeft }: TabProps & { text: string; marginLeft: number }) =>
  focused ? null : <Text style={[isTablet ? styles.tabletLabel : styles.label, { color, marginLeft }]}>{text}</Text>;

const TabIcon = ({ focused, color, name }: TabProps & { name: IconName }) => {
  const Icon = AppIcon[name];
  return <Icon size={focused ? 24 : 16} color={color} />;
};

const Robot = ({ focused }: TabProps) => {
  const size = focused ? 30 : 20;
  return (
    <CustomFastImage defaultSource={require('#/assets/img/robot_default.svg')} style={{ width: size, height: size }} />
  );
};

const Tab = createBottomTabNavigator();
const home = () => (require('#/pages/home/HomeScreen') as typeof import('#/pages/home/HomeScreen')).default;
const message = () => (require('#/pages/message/MessagePage') as typeof import('#/pages/message/MessagePage')).default;
const mine = () => (require('#/pages/mine/MineScreen') as typeof import('#/pages/mine/MineScreen')).default;
const helper = () => (require('#/pages/media/HelperPage') as typeof import('#/pages/media/HelperPage')).default;

const icon = (name: IconName) => (props: TabProps) => <TabIcon {...props} name={name} />;

type TabName = 'Home' | 'Message' | 'Mine' | 'Helper';

const tab = (name: TabName, picture: (props: TabProps) => ReactNode, space = isTablet ? 15 : 0) => {
  const text = t(`app:containers.sub_page.navigator.TabNavigator.${name}.title`);
  return {
    tabBarAccessibilityLabel: text,
    tabBarLabel: (props: TabProps) => <TabLabel {...props} text={text} marginLeft={space} />,
    tabBarIcon: picture,
  };
};

/** The pages of the other tabs lie below the one that shows, with all their controls. */
const TabPage = ({ children }: { children: ReactNode }) => (
  <View style={styles.page} {...inert(!useIsFocused())}>
    {children}
  </View>
);

/** Where an address opens a screen above the tabs, that one is drawn and filled first. */
export default function TabNavigator({ route }: NativeStackScreenProps<Routes, 'root'>) {
  const [isDue, setDue] = useState(!route.params?.covered);
  useOnStale(() => setDue(true));
  useEffect(() => {
    const soon = setTimeout(() => startTransition(() => setDue(true)), 1000);
    return () => clearTimeout(soon);
  }, []);
  return isDue ? <Tabs /> : <LoadingView />;
}

function Tabs() {
  const unread = useSelector((state: RootState) => state.message.msgCountInfo.msg_total_count);
  const besideBadge = unread >= 100 ? 50 : unread >= 10 ? 35 : unread > 0 ? 25 : 15;
  return (
    <Tab.Navigator
      initialRouteName="Home"
      screenLayout={({ children }) => <TabPage>{children}</TabPage>}
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.BLUE,
        tabBarInactiveTintColor: colors.PLACEHOLDER,
        // By itself it goes beside the picture in every window that is wider than high, and under the badge there.
        tabBarLabelPosition: isTablet ? 'beside-icon' : 'below-icon',
        tabBarIconStyle: styles.icon,
        tabBarStyle: styles.bar,
      }}
    >
      <Tab.Screen name="Home" getComponent={home} options={tab('Home', icon('home'))} />
      <Tab.Screen
        name="Message"
        getComponent={message}
        options={{
          ...tab('Message', icon('message'), isTablet ? besideBadge : 0),
          tabBarBadge: unreadBadge(unread),
          tabBarBadgeStyle: styles.badge,
        }}
      />
      <Tab.Screen name="Mine" getComponent={mine} options={tab('Mine', icon('user'))} />
      <Tab.Screen name="Helper" getComponent={helper} options={tab('Helper', (props) => <Robot {...props} />)} />
    </Tab.Navigator>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  // Browsers may draw letters larger than they are told.
  bar: { ...browserOnly({ height: 'auto', minHeight: '49px' }) },
  // The picture that stands alone takes the middle; above a text there is no room left to share.
  icon: { marginVertical: 'auto' },
  // Whole, if the icon has to give way.
  label: { flexShrink: 0, fontSize: 10, marginBottom: 4, textAlign: 'center' },
  tabletLabel: { flexShrink: 0, fontSize: 12 },
  // Beside the picture, with room for three characters.
  badge: {
    left: 'auto',
    right: -13,
    fontSize: 10,
    backgroundColor: underWhite(colors.RED),
    color: colors.WHITE,
    ...browserOnly({ height: 'auto', minHeight: '18px', lineHeight: '1.8' }),
  },
});
