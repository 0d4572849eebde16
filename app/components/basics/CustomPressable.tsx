import { type ReactNode, useContext, useRef } from 'react';
import {
  type Insets,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { isStray } from '#/platform/doubleClick';
import { Locked } from '../forms/Locked';
import { JustCome } from './Arriving';
import { browserOnly } from './browserOnly';
import { pressKeys } from './pressKeys';
import { Beside } from './SideBySide';

type CustomPressableProps = Omit<PressableProps, 'style' | 'children' | 'onPress' | 'hitSlop'> & {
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
  hitSlop,
  style,
  children,
  ...rest
}: CustomPressableProps) {
  const own = useRef({}).current;
  const self = useContext(Beside) ?? own;
  const justCame = useContext(JustCome);
  const disabled = useContext(Locked) || isDisabled;
  return (
    <Pressable
      role={role}
      disabled={disabled}
      hitSlop={hitSlop}
      onPress={onPress && ((event) => !isStray(event?.nativeEvent, self, justCame) && onPress())}
      style={({ pressed }) => [
        style,
        role === 'none' ? browserOnly({ cursor: 'auto' }) : pressed && { opacity: 0.8 },
        justCame && styles.justCame,
      ]}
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

// Phones ask for each touch instead. Browsers know this only from a sheet.
const styles = StyleSheet.create({ justCame: { ...browserOnly({ pointerEvents: 'none' }) } });
