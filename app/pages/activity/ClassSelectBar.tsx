/*
 * Maps plain titles to the entries of a `ScrollSelectBar` and reports a selection by its index.
 * The number of titles decides the layout unless the caller sets `isScroll`: five titles share the
 * width without spacing, six scroll with a distance of 24.
 */
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { ScrollSelectBar } from '#/components';

/** Up to this many titles share the width; more of them scroll. */
const MAX_FIXED_TABS = 5;

type ClassSelectBarProps = {
  titles: string[];
  /**
   * The index of a title in `titles`, from 0. The index is also the entry's key, so two titles may
   * have the same text.
   */
  selected: number;
  onSelect: (index: number) => void;
  isScroll?: boolean;
};

/** The tabs of the teacher's activities. */
export const ClassSelectBar = ({
  titles,
  selected,
  onSelect,
  isScroll = titles.length > MAX_FIXED_TABS,
}: ClassSelectBarProps) => (
  <ScrollSelectBar
    source={titles.map((title, key) => ({ key, title }))}
    selectedIndex={selected}
    onSelect={({ key }) => onSelect(key)}
    isScroll={isScroll}
    showLine
    spaceDistance={isScroll ? 24 : 0}
    style={styles.bar}
    textWarpStyle={[styles.cell, !isScroll && styles.share]}
    textStyle={styles.title}
    selectStyle={styles.selected}
    selectLineStyle={styles.line}
  />
);

const styles = StyleSheet.create({
  bar: { marginBottom: sizes.WarpInItemLineDistance },
  cell: { minWidth: sizes.Touch },
  share: { flex: 1 },
  title: { fontSize: sizes.TitleFont, lineHeight: 36, fontWeight: '400', color: colors.WHITE },
  selected: { fontWeight: 'bold', color: colors.MIDDLEGREEN },
  line: { width: 40, backgroundColor: colors.MIDDLEGREEN },
});
