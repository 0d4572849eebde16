/*
 * Shows a bar of titles and, below it, the one page whose position matches the selected title. A
 * press in the bar stores the index here and passes it to `onSelect`; the index then picks both
 * the highlighted title and the page. A parent that passes `selected` overrides the stored index.
 */
import { Children, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { LineSeparator } from '../basics/LineSeparator';
import { ScrollSelectBar } from './ScrollSelectBar';

export const TABS_TYPE = {
  DEFAULT: { textColor: colors.BLACK, selectColor: colors.BLUE, bgColor: colors.WHITE },
  DARK: { textColor: colors.WHITE, selectColor: colors.MIDDLEGREEN, bgColor: colors.DARK },
};

type CustomTabsProps = {
  source?: string[];
  type?: { textColor: string; selectColor: string; bgColor: string };
  /**
   * A colour given here has no effect, since the one from `type` comes after it.
   */
  textStyle?: StyleProp<TextStyle>;
  /**
   * Concerns just the separator below the bar; the line under the selected title stays.
   */
  showLine?: boolean;
  /** the selected tab, if the parent controls it */
  selected?: number;
  onSelect?: (index: number) => void;
  style?: StyleProp<ViewStyle>;
  /** one page per title; it is mounted anew each time its tab is selected */
  children?: ReactNode;
};

/**
 * Pages are matched by position after `Children.toArray` has dropped null and false. With the
 * children A, null and C, index 1 shows C, so a page that is left out needs its title left out
 * too.
 */
export function CustomTabs({
  source = [],
  type = TABS_TYPE.DEFAULT,
  textStyle,
  showLine = true,
  selected: controlled,
  onSelect = () => {},
  style,
  children,
}: CustomTabsProps) {
  const [ownSelected, setOwnSelected] = useState(0);
  // `??` lets a controlled 0 count, which `||` would replace with the stored index.
  const selected = controlled ?? ownSelected;
  return (
    <View style={[styles.area, style]}>
      <ScrollSelectBar
        source={source.map((title, key) => ({ key, title }))}
        selectedIndex={selected}
        onSelect={({ key }) => {
          // Kept even when the parent controls the tab; what shows then changes once the parent
          // passes a new `selected`.
          setOwnSelected(key);
          onSelect(key);
        }}
        isScroll={false}
        showLine
        spaceDistance={0}
        style={{ backgroundColor: type.bgColor }}
        textWarpStyle={styles.cell}
        textStyle={[styles.title, textStyle, { color: type.textColor }]}
        selectStyle={{ color: type.selectColor }}
        selectLineStyle={[styles.line, { backgroundColor: type.selectColor }]}
      />
      {showLine && <LineSeparator />}
      <View key={selected} style={styles.area}>
        {Children.toArray(children)[selected]}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { flex: 1 },
  cell: { flex: 1, paddingVertical: 0 },
  title: { fontSize: sizes.TitleFont, fontWeight: '400', marginBottom: sizes.WarpInTextLineDistance },
  line: { width: 30, height: 2.5, borderRadius: 2 },
});
