/*
 * Draws a check mark and makes it pressable. `CheckCircle` is only the picture; `CheckCircleItem`
 * puts it before or after a label and adds the role, the state and the touch target. Neither keeps
 * the checked state: a press reports the opposite of `checked`, and the mark changes once the
 * caller passes the new value.
 */
import type { ReactNode } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { browserOnly } from '../basics/browserOnly';
import { CustomPressable } from '../basics/CustomPressable';
import { touchSlop } from '../basics/touchSlop';

type CheckCircleProps = {
  checked?: boolean;
  size?: number;
  borderWidth?: number;
  /** the gap between the outline and the mark */
  borderDistance?: number;
  color?: ColorValue;
  checkColor?: ColorValue;
  isCircle?: boolean;
  disabled?: boolean;
};

/**
 * Square unless told otherwise, whereas `CheckCircleItem` is round by default.
 */
export function CheckCircle({
  checked = false,
  size = 16,
  borderWidth = 1.5,
  borderDistance = 1.5,
  color = colors.MIDDLEBLACK,
  checkColor = colors.YELLOW,
  isCircle = false,
  disabled = false,
}: CheckCircleProps) {
  // The outline and the gap are taken off on both sides: 16 - 2 × (1.5 + 1.5) leaves a mark of 10.
  const innerSize = size - 2 * (borderWidth + borderDistance);
  // Disabled wins over `checkColor`, and the outline takes this tint, too; `color` is seen only on
  // an enabled box that isn't checked.
  const tint = disabled ? colors.LimitGRAY : checkColor;
  const shape = (side: number) => ({ width: side, height: side, borderRadius: isCircle ? side : 0 });
  return (
    <View style={[styles.outline, shape(size), { borderWidth, borderColor: disabled || checked ? tint : color }]}>
      {checked && <View style={[styles.mark, shape(innerSize), { backgroundColor: tint }]} />}
    </View>
  );
}

type CheckCircleItemProps = CheckCircleProps & {
  onPress?: (checked: boolean) => void;
  /** the mark stands before the label, else after it */
  left?: boolean;
  style?: StyleProp<ViewStyle>;
  'aria-label'?: string;
  children?: ReactNode;
};

/** The app's check box and radio button. */
export function CheckCircleItem({
  checked = false,
  onPress = () => {},
  left = true,
  isCircle = true,
  disabled = false,
  size = 16,
  style,
  'aria-label': label,
  children,
  ...rest
}: CheckCircleItemProps) {
  // The touch targets of neighbouring rows must not overlap.
  const { height = 0, minHeight = 0 } = StyleSheet.flatten(style) ?? {};
  const horizontal = touchSlop(Math.max(size, LINE_HEIGHT));
  // The height of the row counts here, so a `minHeight` of 36 gets a slop of 4 on both sides
  // instead of the 12 for a bare line. Heights that are no numbers, such as percentages, count as
  // 0, and the mark or the label's line decides.
  const vertical = touchSlop(Math.max(size, LINE_HEIGHT, Number(height) || 0, Number(minHeight) || 0));
  // `rest` carries the colours and border measures on to the mark.
  const mark = <CheckCircle checked={checked} isCircle={isCircle} disabled={disabled} size={size} {...rest} />;
  return (
    <CustomPressable
      role="checkbox"
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      hitSlop={{ top: vertical, right: horizontal, bottom: vertical, left: horizontal }}
      style={[styles.item, style]}
      onPress={() => onPress(!checked)}
    >
      {left && mark}
      {children}
      {!left && mark}
    </CustomPressable>
  );
}

/** of the label */
const LINE_HEIGHT = 20;
const styles = StyleSheet.create({
  outline: baseStyles.row_hc_vc,
  // In high contrast, browsers draw no backgrounds.
  mark: { ...browserOnly({ forcedColorAdjust: 'none' }) },
  item: { ...baseStyles.row_hsb_vc, gap: sizes.WarpInTextLineDistance },
});
