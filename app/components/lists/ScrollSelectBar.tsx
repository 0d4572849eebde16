/*
 * Renders a row or column of titles and marks the one at `selectedIndex`. It keeps no selection of
 * its own: a press hands the item to `onSelect`, and the mark moves once the parent passes a new
 * index. The same cells go into a scroll view or, with `isScroll` off, into a plain view.
 * `BAR_TYPE` holds ready sets of props for underlined bars.
 */
import { ScrollView, type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { enableWheelScroll } from '#/platform/wheelScroll';
import { CustomPressable } from '../basics/CustomPressable';
import { Title } from '../basics/Text';

type BarItem = { key: number; title: string };
type ScrollSelectBarProps<Item extends BarItem> = {
  source?: Item[];
  /** the selected item (controlled) */
  selectedIndex?: number;
  /**
   * Gets the item, not its index, so the parent has to work out the next `selectedIndex` itself.
   */
  onSelect?: (item: Item) => void;
  isScroll?: boolean;
  /** underlines the selected title; `selectLineStyle` gives the line its width and colour */
  showLine?: boolean;
  direction?: 'row' | 'column';
  spaceDistance?: number;
  style?: StyleProp<ViewStyle>;
  textWarpStyle?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  selectStyle?: StyleProp<TextStyle>;
  selectLineStyle?: StyleProp<ViewStyle>;
};

/** A bar of titles with one selected: for filters and tabs. */
export function ScrollSelectBar<Item extends BarItem>({
  source = [],
  selectedIndex = 0,
  onSelect = () => {},
  isScroll = true,
  showLine = false,
  direction = 'row',
  spaceDistance = 9,
  style,
  textWarpStyle,
  textStyle,
  selectStyle,
  selectLineStyle,
}: ScrollSelectBarProps<Item>) {
  const inRow = direction === 'row';
  const items = source.map((item, index) => {
    // Compares positions, not keys: if `source` is reordered, the mark stays at its place and
    // lands on another title. An index outside the list, such as -1, selects nothing.
    const selected = index === selectedIndex;
    // The gap is a margin after each cell but the last: three titles with the default distance get
    // 9, 9 and 0.
    const space = index < source.length - 1 ? spaceDistance : 0;
    return (
      <CustomPressable
        key={item.key}
        role="tab"
        aria-selected={selected}
        // Touches in a gap count for the title beside it.
        hitSlop={inRow ? { left: spaceDistance / 2, right: spaceDistance / 2 } : undefined}
        style={[
          styles.cell,
          showLine && styles.lined,
          inRow ? { marginRight: space } : { marginBottom: space },
          textWarpStyle,
        ]}
        onPress={() => onSelect(item)}
      >
        <Title title={item.title} style={[styles.title, textStyle, selected && selectStyle]} />
        {showLine && <View style={[styles.line, selected && selectLineStyle]} />}
      </CustomPressable>
    );
  });
  const layout = inRow ? baseStyles.row_vc : baseStyles.column_hc;
  // Here `style` and the layout share one view, and `style` wins. In the scroll view below,
  // `style` applies to the outer frame and the layout to its content.
  if (!isScroll) {
    return (
      <View role="tablist" style={[layout, style]}>
        {items}
      </View>
    );
  }
  // `strip` stops the scroll view from growing into the free space of its parent. With "handled",
  // a tap selects a title even while the keyboard is open, instead of just closing it.
  return (
    <ScrollView
      ref={inRow ? enableWheelScroll : undefined}
      role="tablist"
      horizontal={inRow}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={[styles.strip, style]}
      contentContainerStyle={layout}
    >
      {items}
    </ScrollView>
  );
}

/**
 * A `textStyle` passed after spreading a bar type replaces this one whole; the two are not merged.
 */
const underlined: TextStyle = { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.MIDDLEBLACK };
/** How bars with a line below the selected title look: `<ScrollSelectBar {...BAR_TYPE.BLUE} …/>`. */
export const BAR_TYPE = {
  BLUE: {
    showLine: true,
    textStyle: underlined,
    selectStyle: { color: colors.BLUE },
    selectLineStyle: { width: 30, backgroundColor: colors.BLUE },
  },
  /** for the top of a page */
  BOLD: {
    showLine: true,
    textStyle: { ...underlined, marginBottom: 4 },
    selectStyle: { fontWeight: 'bold', color: colors.BLACK },
    selectLineStyle: { width: 28, height: 3, borderRadius: 2, backgroundColor: colors.BLUE },
  },
} satisfies Record<string, Partial<ScrollSelectBarProps<BarItem>>>;

/**
 * Unselected titles have a `line` too, without colour, which holds the space. Its height of 2 can
 * be overridden by `selectLineStyle`, as `BOLD` does with 3.
 */
const styles = StyleSheet.create({
  strip: { flexGrow: 0 },
  cell: { ...baseStyles.column_hc_vc, minHeight: sizes.Touch, paddingVertical: 6 },
  // The line stands at the lower edge.
  lined: { justifyContent: 'flex-end' },
  title: { fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.PLACEHOLDER },
  line: { height: 2 },
});
