/*
 * Shows the four main tabs, which stay at the bottom of the stack while other screens open above
 * them. If the route says that it is covered, a spinner takes their place at first, so that the
 * screen above gets the processor. `Tabs` reads the number of unread messages from the state, and
 * `tab` turns it into the badge, the spoken label and, on tablets, the distance of the label from
 * the icon.
 */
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

/** The focused tab shows only its icon. */
const TabLabel = ({ focused, color, text, marginLeft }: TabProps & { text: string; marginLeft: number }) =>
  focused ? null : <Text style={[isTablet ? styles.tabletLabel : styles.label, { color, marginLeft }]}>{text}</Text>;

/**
 * The icon grows from 16 to 24 when its tab gets the focus, as the label disappears then.
 */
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
/**
 * The `require` stands inside the function, so a page's module runs when the navigator first asks
 * for the component, not when this module loads. The cast gives the result the module's types.
 */
const home = () => (require('#/pages/home/HomeScreen') as typeof import('#/pages/home/HomeScreen')).default;
const message = () => (require('#/pages/message/MessagePage') as typeof import('#/pages/message/MessagePage')).default;
const mine = () => (require('#/pages/mine/MineScreen') as typeof import('#/pages/mine/MineScreen')).default;
const helper = () => (require('#/pages/media/HelperPage') as typeof import('#/pages/media/HelperPage')).default;

const icon = (name: IconName) => (props: TabProps) => <TabIcon {...props} name={name} />;

type TabName = 'Home' | 'Message' | 'Mine' | 'Helper';

const tab = (
  name: TabName,
  tabBarIcon: (props: TabProps) => ReactNode,
  marginLeft = isTablet ? 15 : 0,
  tabBarBadge?: number | string,
) => {
  // Without a badge the spoken label is just the title. With the badge `99+` the message tab reads
  // `消息 99+条未读`, because a badge alone doesn't say what it counts.
  const text = t(`app:containers.sub_page.navigator.TabNavigator.${name}.title`);
  return {
    title: text,
    tabBarAccessibilityLabel: tabBarBadge ? `${text} ${tabBarBadge}条未读` : text,
    tabBarBadge,
    tabBarLabel: (props: TabProps) => <TabLabel {...props} text={text} marginLeft={marginLeft} />,
    tabBarIcon,
  };
};

/** The other tabs stay mounted below the focused one: the keyboard must not reach their controls. */
const TabPage = ({ children }: { children: ReactNode }) => (
  <View style={styles.page} {...inert(!useIsFocused())}>
    {children}
  </View>
);

/** When an address opens a screen above the tabs, that one renders first. */
export default function TabNavigator({ route }: NativeStackScreenProps<Routes, 'root'>) {
  // `covered` counts only for the first render. Without parameters the tabs show at once.
  const [isShown, setShown] = useState(!route.params?.covered);
  useOnStale(() => setShown(true));
  useEffect(() => {
    // After a second at the latest the tabs begin to render. As a transition, this work can be
    // interrupted, so the screen above still responds to input. If they are shown already, setting
    // the same value changes nothing.
    const timer = setTimeout(() => startTransition(() => setShown(true)), 1000);
    return () => clearTimeout(timer);
  }, []);
  return isShown ? <Tabs /> : <LoadingView />;
}

/**
 * A component of its own, so that neither the navigator nor the subscription to the count exists
 * while the spinner shows.
 */
function Tabs() {
  const unread = useSelector((state: RootState) => state.message.msgCountInfo.msg_total_count);
  // The wider the badge, the further the label moves away: 7 unread give 25, 42 give 35, and 100
  // give 50, as the badge then has three characters. Without unread messages it is 15, like the
  // other tabs. Phones use 0 instead, since their label is below the icon.
  const besideBadge = unread >= 100 ? 50 : unread >= 10 ? 35 : unread > 0 ? 25 : 15;
  return (
    <Tab.Navigator
      initialRouteName="Home"
      screenLayout={({ children }) => <TabPage>{children}</TabPage>}
      screenOptions={{
        headerShown: false,
        tabBarActiveTintColor: colors.BLUE,
        tabBarInactiveTintColor: colors.PLACEHOLDER,
        // By default it goes beside the icon in every landscape window, where the badge covers it.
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
          ...tab('Message', icon('message'), isTablet ? besideBadge : 0, unreadBadge(unread)),
          tabBarBadgeStyle: styles.badge,
        }}
      />
      <Tab.Screen name="Mine" getComponent={mine} options={tab('Mine', icon('user'))} />
      <Tab.Screen name="Helper" getComponent={helper} options={tab('Helper', (props) => <Robot {...props} />)} />
    </Tab.Navigator>
  );
}

/**
 * In browsers the bar and the badge get a minimum height instead of a fixed one, so they grow with
 * enlarged text and don't cut it off.
 */
const styles = StyleSheet.create({
  page: { flex: 1 },
  // Browsers may enforce a larger font size.
  bar: { ...browserOnly({ height: 'auto', minHeight: '49px' }) },
  // Centres an icon without a label.
  icon: { marginVertical: 'auto' },
  // The icon shrinks, not the label.
  label: { flexShrink: 0, fontSize: 10, marginBottom: 4, textAlign: 'center' },
  tabletLabel: { flexShrink: 0, fontSize: 12 },
  // Beside the icon, with room for three characters.
  badge: {
    left: 'auto',
    right: -13,
    fontSize: 10,
    backgroundColor: underWhite(colors.RED),
    color: colors.WHITE,
    ...browserOnly({ height: 'auto', minHeight: '18px', lineHeight: '1.8' }),
  },
});
