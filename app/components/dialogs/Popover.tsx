import { type ReactNode, useRef, useState } from 'react';
import { type Insets, ScrollView, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { useAppSize } from '../basics/AppColumn';
import { CustomPressable } from '../basics/CustomPressable';
import { touchSlop } from '../basics/touchSlop';
import { Layer } from './Layer';

type CustomPopoverProps = {
  text?: string | number;
  /** laid over the text in the bubble */
  style?: StyleProp<TextStyle>;
  placement?: 'top' | 'bottom';
  disabled?: boolean;
  /** of the trigger; an icon has it by itself */
  hitSlop?: Insets;
  /** names a trigger that holds no text */
  'aria-label'?: string;
  /** of a trigger that is something else before it is a button */
  role?: 'heading';
  tabIndex?: 0 | -1;
  children: ReactNode;
};
type Spot = { x: number; y: number; width: number; height: number };

const GAP = 6;
const MARGIN = 12;

/** Shows a text in a bubble beside what was tapped: a long title whole, or an explanation. */
export function CustomPopover({
  text = '',
  style,
  placement = 'bottom',
  disabled = false,
  children,
  ...rest
}: CustomPopoverProps) {
  const trigger = useRef<View>(null);
  const [spot, setSpot] = useState<Spot>();
  if (disabled) return children;

  const close = () => setSpot(undefined);
  const open = () => trigger.current?.measureInWindow((x, y, width, height) => setSpot({ x, y, width, height }));
  return (
    <View ref={trigger} collapsable={false} style={styles.trigger}>
      <CustomPressable
        onPress={open}
        hitSlop={rest['aria-label'] === undefined ? undefined : touchSlop(sizes.MiddleIcon)}
        {...rest}
      >
        {children}
      </CustomPressable>
      <Layer open={Boolean(spot)} onClose={close} place="free" dim={false} label={String(text)}>
        {spot && (
          <Bubble spot={spot} placement={placement}>
            <Text style={[styles.text, style]} onPress={close}>
              {text}
            </Text>
          </Bubble>
        )}
      </Layer>
    </View>
  );
}

/** Stands centred on the trigger, as far as the edges of the screen allow. What finds no room there can be scrolled. */
function Bubble({ spot, placement, children }: { spot: Spot; placement: 'top' | 'bottom'; children: ReactNode }) {
  const app = useAppSize();
  const [width, setWidth] = useState<number>();
  const centred = spot.x - app.left + spot.width / 2 - (width ?? 0) / 2;
  const left = Math.max(MARGIN, Math.min(centred, app.width - MARGIN - (width ?? 0)));
  const lower = spot.y + spot.height;
  const above = placement === 'top' || lower > app.height * 0.8;
  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      <View
        aria-label="custom"
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={[
          styles.bubble,
          { maxWidth: Math.min(300, app.width - 2 * MARGIN) },
          { maxHeight: (above ? spot.y : app.height - lower) - GAP - MARGIN },
          { left: width === undefined ? 0 : left, opacity: width === undefined ? 0 : 1 },
          above ? { bottom: app.height - spot.y + GAP } : { top: lower + GAP },
        ]}
      >
        <ScrollView style={styles.scroller}>{children}</ScrollView>
      </View>
    </View>
  );
}

/** An explanation behind an icon, or a cut line shown whole. */
export const Popover = CustomPopover;

const styles = StyleSheet.create({
  trigger: { flexShrink: 1, maxWidth: '100%' },
  bubble: {
    position: 'absolute',
    padding: 10,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.BLACK,
  },
  scroller: { flexGrow: 0, flexShrink: 1 },
  text: { color: colors.WHITE, fontSize: sizes.TitleFont, lineHeight: 22, textAlign: 'center' },
});
