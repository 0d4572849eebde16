import type { ReactNode } from 'react';
import { Keyboard, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable } from '../basics/CustomPressable';
import { LineSeparator } from '../basics/LineSeparator';
import { MainTitle, Title } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';
import { FieldName } from './FieldName';
import { Required } from './Required';

type SettingItemProps = {
  title?: string;
  /** a value as text, or a control, at the right */
  extra?: ReactNode;
  onPress?: () => void;
  /** for touches beside a check box at the right: they tick it, too */
  onTouchBeside?: () => void;
  arrow?: boolean;
  disabled?: boolean;
  /** no line under the row */
  last?: boolean;
  isBold?: boolean;
  isRequired?: boolean;
  icon?: ReactNode;
  /** stands right after the title */
  operation?: ReactNode;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  /** stands under the row */
  children?: ReactNode;
};

export function SettingItem({
  title,
  extra,
  onPress,
  onTouchBeside,
  arrow = true,
  disabled = false,
  last = false,
  isBold = true,
  isRequired = false,
  icon,
  operation,
  style,
  textStyle,
  children,
}: SettingItemProps) {
  const Heading = isBold ? MainTitle : Title;
  const hasArrow = arrow && !disabled;
  const isText = typeof extra === 'string' || typeof extra === 'number';
  const isLongValue = isText && String(extra).length > (title?.length ?? 0);
  // A row without an action isn't a button: else screen readers couldn't reach the controls inside it.
  const idle = { role: 'none', accessible: false, tabIndex: -1, onPressOut: Keyboard.dismiss } as const;
  const press = () => {
    Keyboard.dismiss();
    onPress?.();
  };
  return (
    <FieldName value={title}>
      <View style={[styles.box, Boolean(children) && styles.extended, style]}>
        <CustomPressable
          style={styles.row}
          {...(disabled || !onPress ? { ...idle, onPress: onTouchBeside } : { onPress: press })}
        >
          <View style={[styles.left, isLongValue && styles.whole]}>
            {icon != null && <View style={styles.icon}>{icon}</View>}
            {isRequired && <Required />}
            <Heading title={title} style={[styles.title, textStyle]} />
            {operation}
          </View>
          <View style={[styles.right, isText && styles.wraps]}>
            {isText ? <Title title={extra} style={[styles.value, hasArrow && styles.beforeArrow]} /> : extra}
            {hasArrow && <AppIcon.right size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />}
          </View>
        </CustomPressable>
        {children}
      </View>
      {!last && <LineSeparator />}
    </FieldName>
  );
}

const styles = StyleSheet.create({
  box: { paddingHorizontal: sizes.WarpInRowDistance, backgroundColor: colors.WHITE },
  extended: { paddingBottom: 6 },
  // Extends to the edges, so that touches there count.
  row: {
    ...baseStyles.row_vc,
    minHeight: 48,
    marginHorizontal: -sizes.WarpInRowDistance,
    paddingHorizontal: sizes.WarpInRowDistance,
    paddingVertical: 6,
  },
  left: { ...baseStyles.row_vc, flexShrink: 1 },
  // Next to a long value, such as an e-mail address, the title doesn't wrap.
  whole: { flexShrink: 0, maxWidth: '60%' },
  icon: { marginRight: sizes.WarpInTextLineDistance },
  // Without `minWidth`, browsers don't break long words such as e-mail addresses.
  title: { flexShrink: 1, minWidth: 0, marginRight: 4, color: colors.LIGHTBLACK },
  // Controls keep their width beside a long title; text values shrink.
  right: { ...baseStyles.row_vc, flexGrow: 1, justifyContent: 'flex-end' },
  wraps: { flexShrink: 1 },
  value: { flexShrink: 1, minWidth: 0, marginLeft: 10, textAlign: 'right', color: colors.MIDDLEBLACK },
  beforeArrow: { marginRight: 10 },
});
