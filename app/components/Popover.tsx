/*
 * Wraps its children in a tap target and, when tapped, opens a bubble beside them. The tap
 * measures the trigger in window coordinates and stores the result as spot; a stored spot is what
 * opens the Layer, and closing clears it. The bubble ignores touches, so a tap on it reaches the
 * layer's outside area and closes it too.
 */
import { type ReactNode, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, Text, type TextStyle, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomPressable } from './CustomPressable';
import { Layer } from './Layer';

type CustomPopoverProps = {
  text?: string | number;
  /** laid over the text in the bubble */
  style?: StyleProp<TextStyle>;
  placement?: 'top' | 'bottom';
  disabled?: boolean;
  children: ReactNode;
};
type Spot = { x: number; y: number; width: number; height: number };

const GAP = 6;

/** Shows a text in a bubble beside what was tapped: a long title whole, or an explanation. */
export function CustomPopover({ text, style, placement = 'bottom', disabled = false, children }: CustomPopoverProps) {
  const trigger = useRef<View>(null);
  const [spot, setSpot] = useState<Spot>();
  const screen = useWindowDimensions();
  // Comes after the hooks, whose number and order must be the same in every render.
  if (disabled) return children;

  const open = () => trigger.current?.measureInWindow((x, y, width, height) => setSpot({ x, y, width, height }));
  // Padding on one side of the full-width row centres the bubble on the trigger. On a screen 400
  // wide, a middle of 300 gives paddingLeft 200, so the bubble is centred between 200 and 400, at
  // 300; a middle of 100 gives paddingRight 200 instead.
  const middle = spot ? spot.x + spot.width / 2 : 0;
  return (
    <View ref={trigger} collapsable={false} style={styles.trigger}>
      <CustomPressable onPress={open}>{children}</CustomPressable>
      <Layer open={Boolean(spot)} onClose={() => setSpot(undefined)} place="free" dim={false} label={String(text)}>
        {spot && (
          <View
            pointerEvents="none"
            style={[
              styles.row,
              {
                paddingLeft: Math.max(0, 2 * middle - screen.width),
                paddingRight: Math.max(0, screen.width - 2 * middle),
              },
              placement === 'top' ? { bottom: screen.height - spot.y + GAP } : { top: spot.y + spot.height + GAP },
            ]}
          >
            <View style={styles.bubble} aria-label="custom">
              <Text style={[styles.text, style]}>{text}</Text>
            </View>
          </View>
        )}
      </Layer>
    </View>
  );
}

/** An explanation behind an icon, or a cut line shown whole. */
export const Popover = CustomPopover;

const styles = StyleSheet.create({
  trigger: { flexShrink: 1 },
  row: { position: 'absolute', left: 0, right: 0, alignItems: 'center' },
  bubble: {
    maxWidth: 280,
    marginHorizontal: 12,
    padding: 10,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.BLACK,
  },
  text: { color: colors.WHITE, fontSize: sizes.TitleFont, lineHeight: 22, textAlign: 'center' },
});
