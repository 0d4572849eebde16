/*
 * Draws a button with one line of text, an optional icon and a spinner, from a table of looks and
 * one of sizes. The type gives the colours and corner radius, the size gives the height and font
 * size, and `ghost` moves the type's background colour to the border and, with two exceptions, to
 * the text. Taps go through CustomPressable, and those it accepts also record the user's activity
 * in the session.
 */
import { memo } from 'react';
import {
  ActivityIndicator,
  type Insets,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { session } from '#/session/session';
import { AppIcon } from '../pictures/AppIcon';
import { CustomPressable, type TapProps } from './CustomPressable';
import { touchSlop } from './touchSlop';

type ButtonType = { color?: string; backgroundColor?: string; borderRadius?: number };
/**
 * Without a height, the box is as high as its content, and the touch area is worked out from 1.5
 * times the font size.
 */
type ButtonSize = { height?: number; fontSize: number };

const type = (color: string, backgroundColor: string): ButtonType => ({ color, backgroundColor, borderRadius: 4 });
export const BUTTON_TYPE = {
  DEFAULT: type(colors.PLACEHOLDER, colors.BG),
  GRAY: type(colors.WHITE, colors.PLACEHOLDER),
  /** for cancel and other secondary actions */
  SECONDARY: type(colors.MIDDLEBLACK, colors.LimitGRAY),
  BLACK: type(colors.BLACK, colors.BLACK),
  ENABLE: type(colors.WHITE, colors.LimitGRAY),
  WHITE: type(colors.BLACK, colors.WHITE),
  PRIMARY: type(colors.WHITE, colors.BLUE),
  ORANGE: type(colors.WHITE, colors.ORANGE),
  // White can't be read on it.
  YELLOW: type(colors.LIGHTBLACK, colors.YELLOW),
  WARNING: type(colors.WHITE, colors.RED),
  LIGHT_RED: type(colors.WHITE, colors.LIGHT_RED),
  AGREE: type(colors.WHITE, colors.GREEN),
  CLASS: type(colors.WHITE, colors.MIDDLEGREEN),
  DEEPBLUE: type(colors.WHITE, colors.DEEPBLUE),
  CLEAR: {} as ButtonType,
};
const size = (height: number, fontSize: number): ButtonSize => ({ height, fontSize });
export const BUTTON_SIZE = {
  DEFAULT: size(40, sizes.MainTitleFont),
  /** as high as the minimum touch target */
  TALL: size(sizes.Touch, sizes.MainTitleFont),
  /** within rows */
  SMALL: size(32, sizes.SubtitleFont),
};

type ButtonProps = {
  text: string;
  type?: ButtonType;
  /** outlined instead of filled */
  ghost?: boolean;
  size?: ButtonSize;
  /** true for the type's corner radius, false for square corners, or a radius */
  round?: boolean | number;
  iconName?: IconName;
  iconSize?: number;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  onPress?: () => void;
  disabled?: boolean;
  /** shows a spinner and ignores presses */
  busy?: boolean;
  hitSlop?: number | Insets;
  'aria-label'?: string;
} & TapProps;

export const Button = memo(function Button({
  text,
  type = BUTTON_TYPE.PRIMARY,
  ghost = false,
  size = BUTTON_SIZE.DEFAULT,
  round = true,
  iconName,
  iconSize = size.fontSize,
  style,
  textStyle,
  onPress,
  disabled = false,
  busy = false,
  ...rest
}: ButtonProps) {
  // Compared by identity, so a copy of either type is not recognised. As outlines these two keep
  // their own text colour: DEFAULT's background is also that of the page, and text in it would
  // vanish.
  const isFaint = type === BUTTON_TYPE.DEFAULT || type === BUTTON_TYPE.SECONDARY;
  // PRIMARY is white on blue when filled, and blue on transparent as a ghost. CLEAR has no
  // colours, so callers set one in `textStyle`.
  const color = ghost && !isFaint ? type.backgroundColor : type.color;
  // A number is used as it is, even 0; `true` leaves CLEAR without a radius, as that type has
  // none.
  const corner = typeof round === 'number' ? round : round === false ? 0 : type.borderRadius;
  const Icon = iconName && AppIcon[iconName];
  // Flattened because `textStyle` may be a nested list; the icon follows the text's colour if that
  // is a string.
  const iconColor = StyleSheet.flatten(textStyle)?.color;
  // Widens only the top and bottom. A caller's `hitSlop` comes in `rest` and replaces the whole
  // object, so sides it doesn't name get nothing.
  const slop = touchSlop(size.height ?? size.fontSize * 1.5);
  return (
    <CustomPressable
      hitSlop={{ top: slop, bottom: slop }}
      style={[
        styles.box,
        {
          height: size.height,
          borderWidth: ghost ? 1 : 0,
          borderColor: type.backgroundColor,
          backgroundColor: ghost ? 'transparent' : type.backgroundColor,
          borderRadius: corner,
        },
        style,
      ]}
      onPress={() => {
        // The page records only touches that no control handles, so the button has to do it. It
        // comes before `onPress`, so that a value set by the handler stands.
        session.group_touch_time = Date.now();
        onPress?.();
      }}
      disabled={disabled || busy}
      aria-busy={busy}
      {...rest}
    >
      {busy && <ActivityIndicator size="small" color={color} style={styles.busy} />}
      {Icon && <Icon size={iconSize} color={typeof iconColor === 'string' ? iconColor : color} />}
      <Text
        numberOfLines={1}
        style={[styles.text, { color, fontSize: size.fontSize }, Icon && styles.afterIcon, textStyle]}
      >
        {text}
      </Text>
    </CustomPressable>
  );
});

const styles = StyleSheet.create({
  box: baseStyles.row_hc_vc,
  busy: { marginRight: 8 },
  text: { flexShrink: 1 },
  afterIcon: { marginLeft: 5 },
});
