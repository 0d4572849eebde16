/*
 * Lets the user choose one item of a list by scrolling it through the middle of a column. The
 * scroll offset stands for the selection: item n is in the middle at n times `ROW_HEIGHT`.
 * Dragging and tapping move the offset, and `onScroll` turns it back into an index for `select`;
 * keys and accessibility actions select first and then move the offset. The `selected` ref holds
 * the index reported last, so that each change is reported once, whichever way it came.
 */
import { useLayoutEffect, useRef } from 'react';
import { Platform, ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { browserOnly } from '../basics/browserOnly';
import { CustomPressable } from '../basics/CustomPressable';
import { Title } from '../basics/Text';

/**
 * Offsets, snapping and the styles all count in this height, so a row must be exactly this high.
 */
const ROW_HEIGHT = 40;
const VISIBLE_ROWS = 5;
/**
 * Rows to move by. `select` limits the result to the list, so the infinite steps end at the first
 * or last item.
 */
const KEY_STEPS = {
  ArrowUp: -1,
  ArrowDown: 1,
  PageUp: -VISIBLE_ROWS,
  PageDown: VISIBLE_ROWS,
  Home: -Infinity,
  End: Infinity,
} as const;

type WheelProps = {
  /** for screen readers */
  label: string;
  /**
   * The texts also serve as React keys, so they must differ from each other.
   */
  items: string[];
  /** the selected item */
  index: number;
  /** called while scrolling, so that nobody has to wait for the wheel to stop */
  onChange: (index: number) => void;
};

/** A scrolling column that snaps to its items. They can be tapped, and selected with the arrow keys in browsers. */
export function Wheel({ label, items, index, onChange }: WheelProps) {
  const scroller = useRef<ScrollView>(null);
  // A ref and not state, since further scroll events or key presses may come before the next
  // render.
  const selected = useRef(index);
  // Runs before the screen is painted, so that the wheel isn't seen at the old item first.
  useLayoutEffect(() => scroller.current?.scrollTo({ y: index * ROW_HEIGHT, animated: false }), [index]);

  // Only moves the wheel; the selection follows from the scroll events on the way.
  const scrollToItem = (position: number) => scroller.current?.scrollTo({ y: position * ROW_HEIGHT });
  const select = (position: number) => {
    // A wheel pulled past its top can report an offset of -30, which rounds to row -1 and becomes
    // 0 here.
    const next = Math.max(0, Math.min(items.length - 1, position));
    // Many scroll events fall on the same row; without this each would call `onChange`.
    if (next === selected.current) return;
    selected.current = next;
    onChange(next);
  };
  // Not animated, so that the next key press starts from the new item.
  const step = (by: number) => {
    // With 12 items and index 8 selected, a page down asks for 13 and gets 11, the last.
    select(selected.current + by);
    scroller.current?.scrollTo({ y: selected.current * ROW_HEIGHT, animated: false });
  };
  const keyboardProps = {
    onKeyDown: (event: { key: string; preventDefault(): void }) => {
      // Other keys, such as Tab, keep their usual effect in the browser.
      if (!(event.key in KEY_STEPS)) return;
      event.preventDefault();
      step(KEY_STEPS[event.key as keyof typeof KEY_STEPS]);
    },
  };
  return (
    <View
      style={styles.column}
      accessible
      role="slider"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={items.length - 1}
      aria-valuenow={index}
      aria-valuetext={items[index]}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 1 : -1)}
      {...(Platform.OS === 'web' && { tabIndex: 0, ...keyboardProps })}
    >
      <ScrollView
        ref={scroller}
        testID={label}
        {...(Platform.OS === 'web' && { tabIndex: -1, 'aria-hidden': true })}
        style={browserOnly({ scrollSnapType: 'y mandatory' })}
        contentContainerStyle={styles.items}
        contentOffset={{ x: 0, y: index * ROW_HEIGHT }}
        snapToInterval={ROW_HEIGHT}
        decelerationRate="fast"
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={16}
        nestedScrollEnabled
        onScroll={({ nativeEvent }) => select(Math.round(nativeEvent.contentOffset.y / ROW_HEIGHT))}
      >
        {items.map((item, position) => (
          <CustomPressable
            allowsRapidTaps
            key={item}
            tabIndex={-1}
            accessible={false}
            style={styles.item}
            onPress={() => scrollToItem(position)}
          >
            <Title title={item} style={styles.word} />
          </CustomPressable>
        ))}
      </ScrollView>
    </View>
  );
}

/** An overlay across several wheels that highlights the selected row. */
export const WheelHighlight = () => (
  <View style={StyleSheet.absoluteFill} pointerEvents="none">
    <View style={styles.pale} />
    <View style={styles.mark} />
    <View style={styles.pale} />
  </View>
);

/**
 * The column is 5 × 40 = 200 high and its items have 80 of padding above and below, so the first
 * and the last can reach the middle. The pale strips of the highlight share what its 40 high mark
 * leaves, which puts the mark on the middle row if the parent is as high as the wheels.
 */
const styles = StyleSheet.create({
  // Where the browser enlarges texts, a year needs more room than a month.
  column: { flex: 1, height: ROW_HEIGHT * VISIBLE_ROWS, ...browserOnly({ minWidth: 'min-content' }) },
  items: { paddingVertical: (ROW_HEIGHT * (VISIBLE_ROWS - 1)) / 2 },
  item: { ...baseStyles.row_hc_vc, height: ROW_HEIGHT, ...browserOnly({ scrollSnapAlign: 'center' }) },
  word: { ...browserOnly({ whiteSpace: 'nowrap' }) },
  pale: { flex: 1, backgroundColor: 'rgba(255, 255, 255, 0.6)' },
  mark: { height: ROW_HEIGHT, marginHorizontal: 12, borderTopWidth: 1, borderBottomWidth: 1, borderColor: colors.BLUE },
});
