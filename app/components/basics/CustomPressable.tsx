import { type ReactNode, useContext, useLayoutEffect, useRef } from 'react';
import {
  type Insets,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native';
import { Locked } from '../forms/Locked';
import { browserOnly } from './browserOnly';
import { shouldHandleTap, type TapEvent } from './doubleTap';
import { keyboardPressProps } from './keyboardPressProps';

export type TapProps = {
  /** accepts rapid taps, as steppers and keys need; elsewhere the second tap of a double tap is ignored */
  allowsRapidTaps?: boolean;
  /**
   * for a control that appears by itself where another one was: ignores taps at first, and again when this value
   * changes
   */
  ignoresEarlyTaps?: string | boolean;
};

type CustomPressableProps = Omit<PressableProps, 'style' | 'children' | 'onPress' | 'hitSlop'> &
  TapProps & {
    onPress?: () => void;
    /** widens the touch area beyond what is drawn */
    hitSlop?: number | Insets;
    style?: StyleProp<ViewStyle>;
    children?: ReactNode;
  };

/** The app's tap target. Its name for screen readers is the text inside it, or `aria-label` where there is none. */
export function CustomPressable({
  role = 'button',
  onPress,
  disabled: isDisabled,
  allowsRapidTaps,
  ignoresEarlyTaps,
  hitSlop,
  style,
  children,
  ...rest
}: CustomPressableProps) {
  const appearedAt = useRef(0);
  useLayoutEffect(() => {
    if (ignoresEarlyTaps) appearedAt.current = Date.now();
  }, [ignoresEarlyTaps]);
  const disabled = useContext(Locked) || isDisabled;
  return (
    <Pressable
      role={role}
      disabled={disabled}
      hitSlop={hitSlop}
      onPress={
        onPress && ((event: TapEvent) => shouldHandleTap(event, allowsRapidTaps, appearedAt.current) && onPress())
      }
      style={({ pressed }) => [style, role === 'none' ? browserOnly({ cursor: 'auto' }) : pressed && { opacity: 0.8 }]}
      // Browsers ignore `aria-selected` on buttons.
      aria-current={role === 'button' ? rest['aria-selected'] : undefined}
      {...(role !== 'button' && !disabled && rest.tabIndex !== -1 && keyboardPressProps(onPress, [' ']))}
      {...rest}
    >
      {Platform.OS === 'web' && hitSlop !== undefined && <HitArea hitSlop={hitSlop} />}
      {children}
    </Pressable>
  );
}

/** Browsers have no `hitSlop`, so an invisible child extends the touch area. */
function HitArea({ hitSlop }: { hitSlop: number | Insets }) {
  const { top, right, bottom, left } =
    typeof hitSlop === 'number' ? { top: hitSlop, right: hitSlop, bottom: hitSlop, left: hitSlop } : hitSlop;
  const outset = (distance = 0) => -distance;
  return (
    <View
      style={{
        position: 'absolute',
        top: outset(top),
        right: outset(right),
        bottom: outset(bottom),
        left: outset(left),
      }}
    />
  );
}
