/*
 * Lays out the form that both rush tabs show before a start: the rows scroll, while the resume
 * link, the failure line and the start button stay below them. Nothing here holds state; the tabs
 * own the values and pass them to the controls inside each `Setting`. Taps reach those controls
 * even while the keyboard is open.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  ClassButton,
  CustomPressable,
  CustomSelect,
  confirmDiscard,
  FailedLine,
  FormGrid,
  LineSeparator,
  Title,
} from '#/components';

/**
 * `link` and `onRetry` are independent of each other, so both, one or neither may show. The link
 * asks through `confirmDiscard`, because resuming removes the form and what was typed with it.
 */
type SettingsProps = {
  /** resumes a rush that was left while it was running */
  link?: { text: string; onPress: () => void };
  /** set if the list of rushes could not be loaded */
  onRetry?: () => void;
  /**
   * Spread onto `ClassButton`, so its names have to match the props of that button.
   */
  start: { text: string; busy: boolean; onPress: () => void };
  children: ReactNode;
};

/** The settings of a rush before it starts. */
export const Settings = ({ link, onRetry, start, children }: SettingsProps) => (
  <>
    <ScrollView style={styles.area} contentContainerStyle={styles.rows} keyboardShouldPersistTaps="handled">
      {children}
    </ScrollView>
    {link && (
      <CustomPressable style={styles.link} onPress={() => confirmDiscard(link.onPress)}>
        <Title title={link.text} style={styles.linkText} />
      </CustomPressable>
    )}
    {onRetry && (
      <View style={styles.failed}>
        <FailedLine onRetry={onRetry} />
      </View>
    )}
    <ClassButton {...start} />
  </>
);

type SettingProps = {
  title: string;
  /** takes several lines, and is the last one */
  isHigh?: boolean;
  /**
   * The control, handed to `FormGrid` as `extra`.
   */
  children: ReactNode;
};

/** One setting, with its control at the right. */
export const Setting = ({ title, isHigh = false, children }: SettingProps) => (
  <View>
    <FormGrid
      title={title}
      titleWarpStyle={[styles.row, isHigh && styles.high]}
      titleStyle={styles.title}
      extra={children}
    />
    {!isHigh && <LineSeparator style={styles.line} />}
  </View>
);

type SecondsProps = { value: number; choices: { label: string; value: number }[]; onChange: (value: number) => void };

/**
 * Shows the choice whose `value` matches: 60 shows '1分钟' in both tabs. The owner must store what
 * `onChange` reports, or the selection doesn't change.
 */
export const Seconds = ({ value, choices, onChange }: SecondsProps) => (
  <CustomSelect
    data={choices}
    value={value}
    onValueChange={onChange}
    width="164px"
    height="44px"
    fontSize={18}
    color={colors.WHITE}
    borderColor={colors.DEEPBLUE}
    icon={<AppIcon.down size={sizes.BigIcon} color={colors.WHITE} />}
    style={styles.select}
  />
);

const styles = StyleSheet.create({
  area: { flex: 1 },
  rows: { paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 8 },
  row: { ...baseStyles.row_hsb_vc, minHeight: 72 },
  high: { alignItems: 'flex-start', gap: 12, paddingVertical: 16 },
  title: { fontSize: 18, lineHeight: 26, fontWeight: '400', color: colors.WHITE },
  line: { backgroundColor: colors.DARKBLUE },
  select: { backgroundColor: colors.DARK },
  link: { ...baseStyles.row_hc_vc, alignSelf: 'center', minHeight: sizes.Touch, marginBottom: 12 },
  failed: { marginHorizontal: sizes.WarpRowDistance, marginBottom: 12 },
  linkText: { textDecorationLine: 'underline', color: colors.MIDDLEGREEN },
});
