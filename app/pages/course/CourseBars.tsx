/*
 * Two selection bars for the course list, one for the section and one for the course state. Both
 * are controlled: the caller holds the selection and changes it in onSelect.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BAR_TYPE, ScrollSelectBar } from '#/components';
import type { SectionEntry } from '#/domain/courseList';

/**
 * The chosen entry must be the very object from sections, since its position is found by identity;
 * an equal copy would give index -1.
 */
type SectionBarProps = { sections: SectionEntry[]; chosen: SectionEntry; onSelect: (key: SectionEntry['key']) => void };

/** Chooses between the courses that the user teaches, studies, has collected and has visited. */
export const SectionBar = ({ sections, chosen, onSelect }: SectionBarProps) => (
  <ScrollSelectBar
    source={sections}
    selectedIndex={sections.indexOf(chosen)}
    onSelect={({ key }) => onSelect(key)}
    isScroll={false}
    {...BAR_TYPE.BOLD}
    spaceDistance={0}
    style={styles.sections}
    textWarpStyle={styles.section}
  />
);

type StateBarProps = {
  /** undefined until they have loaded */
  counts?: number[];
  /**
   * Position of the selected state, from 0 to 2 in the order of the titles below; it also indexes
   * counts.
   */
  state: number;
  onSelect: (state: number) => void;
  children: ReactNode;
};

/** Chooses between running courses, those about to start and those that are over. */
export const StateBar = ({ counts, state, onSelect, children }: StateBarProps) => (
  <View style={styles.states}>
    <ScrollSelectBar
      source={['正在进行', '即将开课', '已结课'].map((name, key) => ({
        key,
        title: counts ? `${name}(${counts[key]})` : name,
      }))}
      selectedIndex={state}
      onSelect={({ key }) => onSelect(key)}
      isScroll={false}
      spaceDistance={16}
      textWarpStyle={styles.state}
      textStyle={styles.stateTitle}
      selectStyle={styles.selectedState}
    />
    {children}
  </View>
);

const styles = StyleSheet.create({
  sections: { backgroundColor: colors.WHITE },
  section: { flex: 1, paddingTop: 13, paddingBottom: 0 },
  states: {
    ...baseStyles.row_hsb_vc,
    paddingHorizontal: sizes.WarpRowDistance,
    borderTopWidth: 1,
    borderColor: colors.GRAY,
    backgroundColor: colors.WHITE,
  },
  state: { paddingVertical: 12 },
  stateTitle: { color: colors.MIDDLEBLACK },
  selectedState: { color: colors.BLUE, fontWeight: 'bold' },
});
