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
import { isMeant, type Touch } from './lastTouch';
import { pressKeys } from './pressKeys';

type CustomPressableProps = Omit<PressableProps, 'style' | 'children' | 'onPress' | 'hitSlop'> & {
  onPress?: () => void;
  /** It is made for quick taps, as steppers and keys are. */
  repeats?: boolean;
  /** It comes by itself where another control lay, and takes no touch at first. Another text comes anew. */
  arrival?: string | boolean;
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
  repeats,
  arrival,
  hitSlop,
  style,
  children,
  ...rest
}: CustomPressableProps) {
  const cameAt = useRef(0);
  useLayoutEffect(() => {
    if (arrival) cameAt.current = Date.now();
  }, [arrival]);
  const disabled = useContext(Locked) || isDisabled;
  return (
    <Pressable
      role={role}
      disabled={disabled}
      hitSlop={hitSlop}
      onPress={onPress && ((event: Touch) => isMeant(event, repeats, cameAt.current) && onPress())}
      style={({ pressed }) => [style, role === 'none' ? browserOnly({ cursor: 'auto' }) : pressed && { opacity: 0.8 }]}
      {...(role !== 'button' && !disabled && pressKeys(onPress, [' ']))}
      {...rest}
    >
      {Platform.OS === 'web' && hitSlop !== undefined && <Slop around={hitSlop} />}
      {children}
    </Pressable>
  );
}

/** Browsers know no touch area beyond an element, so there an unseen one is laid around it. */
function Slop({ around }: { around: number | Insets }) {
  const { top, right, bottom, left } =
    typeof around === 'number' ? { top: around, right: around, bottom: around, left: around } : around;
  const beyond = (distance = 0) => -distance;
  return (
    <View
      style={{
        position: 'absolute',
        top: beyond(top),
        right: beyond(right),
        bottom: beyond(bottom),
        left: beyond(left),
      }}
    />
  );
}
