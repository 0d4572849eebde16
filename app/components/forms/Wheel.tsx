import { useLayoutEffect, useRef } from 'react';
import { Platform, ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { browserOnly } from '../basics/browserOnly';
import { CustomPressable } from '../basics/CustomPressable';
import { Title } from '../basics/Text';

const ROW = 40;
const ROWS = 5;
const STEPS = { ArrowUp: -1, ArrowDown: 1, PageUp: -ROWS, PageDown: ROWS, Home: -Infinity, End: Infinity } as const;

type WheelProps = {
  /** what it turns, for screen readers */
  label: string;
  items: string[];
  /** the item in the middle */
  index: number;
  /** called on the way too, so that nobody has to wait until the wheel rests */
  onTurn: (index: number) => void;
};

/** A column that snaps to one of its items. Items answer to a tap, and a browser's arrow keys turn it. */
export function Wheel({ label, items, index, onTurn }: WheelProps) {
  const scroller = useRef<ScrollView>(null);
  const middle = useRef(index);
  useLayoutEffect(() => scroller.current?.scrollTo({ y: index * ROW, animated: false }), [index]);

  const turn = (place: number) => scroller.current?.scrollTo({ y: place * ROW });
  const pass = (place: number) => {
    const next = Math.max(0, Math.min(items.length - 1, place));
    if (next === middle.current) return;
    middle.current = next;
    onTurn(next);
  };
  // At once, so that the next press counts from here.
  const step = (by: number) => {
    pass(middle.current + by);
    scroller.current?.scrollTo({ y: middle.current * ROW, animated: false });
  };
  const keys = {
    onKeyDown: (event: { key: string; preventDefault(): void }) => {
      if (!(event.key in STEPS)) return;
      event.preventDefault();
      step(STEPS[event.key as keyof typeof STEPS]);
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
      {...(Platform.OS === 'web' && { tabIndex: 0, ...keys })}
    >
      <ScrollView
        ref={scroller}
        testID={label}
        {...(Platform.OS === 'web' && { tabIndex: -1, 'aria-hidden': true })}
        style={browserOnly({ scrollSnapType: 'y mandatory' })}
        contentContainerStyle={styles.items}
        contentOffset={{ x: 0, y: index * ROW }}
        snapToInterval={ROW}
        decelerationRate="fast"
        showsVerticalScrollIndicator={false}
        scrollEventThrottle={16}
        nestedScrollEnabled
        onScroll={({ nativeEvent }) => pass(Math.round(nativeEvent.contentOffset.y / ROW))}
      >
        {items.map((item, place) => (
          <CustomPressable
            repeats
            key={item}
            tabIndex={-1}
            accessible={false}
            style={styles.item}
            onPress={() => turn(place)}
          >
            <Title title={item} />
          </CustomPressable>
        ))}
      </ScrollView>
    </View>
  );
}

/** Lies over the wheels that stand side by side, and lets the row that counts stand out. */
export const WheelMark = () => (
  <View style={StyleSheet.absoluteFill} pointerEvents="none">
    <View style={styles.pale} />
    <View style={styles.mark} />
    <View style={styles.pale} />
  </View>
);

const styles = StyleSheet.create({
  column: { flex: 1, height: ROW * ROWS },
  items: { paddingVertical: (ROW * (ROWS - 1)) / 2 },
  item: { ...baseStyles.row_hc_vc, height: ROW, ...browserOnly({ scrollSnapAlign: 'center' }) },
  pale: { flex: 1, backgroundColor: 'rgba(255, 255, 255, 0.6)' },
  mark: { height: ROW, marginHorizontal: 12, borderTopWidth: 1, borderBottomWidth: 1, borderColor: colors.BLUE },
});
