import type { ReactNode } from 'react';
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';

type CustomPressableProps = Omit<PressableProps, 'style' | 'children'> & {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** The app's tap target. Its name for screen readers is the text inside it, or `aria-label` where there is none. */
export const CustomPressable = ({ style, ...rest }: CustomPressableProps) => (
  <Pressable role="button" style={({ pressed }) => [style, pressed && { opacity: 0.6 }]} {...rest} />
);
