/*
 * Wraps its children in a pressable trigger and shows a text in a bubble next to it. A press
 * measures the trigger in the window; the stored rectangle opens the layer and positions the
 * bubble, and clearing it closes both. The bubble is first laid out invisibly to learn its width,
 * and then centred and kept within the margins.
 */
import { type ReactNode, useRef, useState } from 'react';
import { type Insets, ScrollView, type StyleProp, StyleSheet, Text, type TextStyle, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { useAppSize } from '../basics/AppColumn';
import { CustomPressable } from '../basics/CustomPressable';
import { touchSlop } from '../basics/touchSlop';
import { Layer } from './Layer';

type CustomPopoverProps = {
  text?: string | number;
  /** overrides the style of the bubble's text */
  style?: StyleProp<TextStyle>;
  placement?: 'top' | 'bottom';
  disabled?: boolean;
  /** of the trigger; icons have one by default */
  hitSlop?: Insets;
  /** names a trigger that holds no text */
  'aria-label'?: string;
  /** for a trigger that is also a heading */
  role?: 'heading';
  tabIndex?: 0 | -1;
  children: ReactNode;
};
type Anchor = { x: number; y: number; width: number; height: number };

const BUBBLE_GAP = 6;
const SCREEN_MARGIN = 12;

/** Shows a text in a bubble beside its trigger: a truncated title in full, or an explanation. */
export function CustomPopover({
  text = '',
  style,
  placement = 'bottom',
  disabled = false,
  children,
  ...rest
}: CustomPopoverProps) {
  const trigger = useRef<View>(null);
  const [anchor, setAnchor] = useState<Anchor>();
  // Stands after the hooks, which have to run on every render because `disabled` can change. The
  // children come back bare, without the wrapper or the pressable.
  if (disabled) return children;

  const close = () => setAnchor(undefined);
  // The measurement arrives in a callback, so the layer opens only then. The trigger is
  // `collapsable={false}` because Android may otherwise drop the plain view, leaving nothing to
  // measure.
  const open = () => trigger.current?.measureInWindow((x, y, width, height) => setAnchor({ x, y, width, height }));
  return (
    <View ref={trigger} collapsable={false} style={styles.trigger}>
      <CustomPressable
        onPress={open}
        hitSlop={rest['aria-label'] === undefined ? undefined : touchSlop(sizes.MiddleIcon)}
        {...rest}
      >
        {children}
      </CustomPressable>
      <Layer open={Boolean(anchor)} onClose={close} place="free" dim={false} label={String(text)}>
        {anchor && (
          <Bubble anchor={anchor} placement={placement}>
            <Text style={[styles.text, style]} onPress={close}>
              {text}
            </Text>
          </Bubble>
        )}
      </Layer>
    </View>
  );
}

/** Centred on the trigger, within the edges of the screen. Long texts scroll. */
function Bubble({ anchor, placement, children }: { anchor: Anchor; placement: 'top' | 'bottom'; children: ReactNode }) {
  const app = useAppSize();
  // Undefined until the first layout; until then the bubble has opacity 0, so the user doesn't see
  // it jump into place.
  const [width, setWidth] = useState<number>();
  // Subtracting `app.left` turns a window position into one within the app's column. A trigger at
  // 100, 40 wide, with a bubble of 200 and `app.left` 0 gives 100 + 20 - 100 = 20.
  const centredLeft = anchor.x - app.left + anchor.width / 2 - (width ?? 0) / 2;
  // With an app width of 375 and a bubble of 200 the right limit is 375 - 12 - 200 = 163, so 250
  // becomes 163 and -30 becomes 12. The outer `max` makes the left margin win if both can't be
  // kept.
  const left = Math.max(SCREEN_MARGIN, Math.min(centredLeft, app.width - SCREEN_MARGIN - (width ?? 0)));
  const anchorBottom = anchor.y + anchor.height;
  // A trigger that ends in the lowest fifth of the screen gets its bubble above it, whatever
  // `placement` says: at a height of 800, from below 640.
  const isAbove = placement === 'top' || anchorBottom > app.height * 0.8;
  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      <View
        aria-label="custom"
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={[
          styles.bubble,
          { maxWidth: Math.min(300, app.width - 2 * SCREEN_MARGIN) },
          { maxHeight: (isAbove ? anchor.y : app.height - anchorBottom) - BUBBLE_GAP - SCREEN_MARGIN },
          { left: width === undefined ? 0 : left, opacity: width === undefined ? 0 : 1 },
          isAbove ? { bottom: app.height - anchor.y + BUBBLE_GAP } : { top: anchorBottom + BUBBLE_GAP },
        ]}
      >
        <ScrollView style={styles.scroller}>{children}</ScrollView>
      </View>
    </View>
  );
}

export const Popover = CustomPopover;

/**
 * `scroller` doesn't grow, so a short text gets a small bubble, but it shrinks at the bubble's
 * maximum height, and the text then scrolls.
 */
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
