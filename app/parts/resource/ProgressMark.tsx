import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components';

const DISC = 18;
/** What stands before the rows where their progress shows. */
export const PROGRESS_WIDTH = DISC + sizes.WarpInRowDistance;

/** The set draws its circles smaller than their size. */
const OUTLINED = 22;
const marks = [
  { label: '未授课', mark: <AppIcon.complete size={OUTLINED} color={colors.PLACEHOLDER} /> },
  { label: '已授课', mark: <AppIcon.agree size={12} color={colors.WHITE} /> },
  { label: '空文件夹', mark: <AppIcon.circle size={OUTLINED} color={colors.PLACEHOLDER} /> },
];
const TAUGHT = 1;

type ProgressMarkProps = {
  /** as `getResourceStatus` tells */
  status: number;
  isFirst: boolean;
  isLast: boolean;
  /** the room that the row leaves above its name */
  above: number;
};

/** Whether a row of a folder was taught. A line joins the marks from the first row to the last. */
export function ProgressMark({ status, isFirst, isLast, above }: ProgressMarkProps) {
  const { label, mark } = marks[status] ?? {};
  return (
    <View style={styles.column}>
      <View style={[styles.line, { paddingTop: above }, isFirst && styles.end]} />
      <View role="img" aria-label={label} style={[styles.disc, status === TAUGHT && styles.taught]}>
        {mark}
      </View>
      <View style={[styles.line, isLast && styles.end]} />
    </View>
  );
}

const styles = StyleSheet.create({
  column: {
    ...baseStyles.column_hc,
    pointerEvents: 'none',
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: sizes.WarpInRowDistance,
    width: DISC,
  },
  line: { flex: 1, width: 1, backgroundColor: colors.LimitGRAY },
  end: { backgroundColor: 'transparent' },
  disc: { ...baseStyles.row_hc_vc, width: DISC, height: DISC, borderRadius: DISC / 2 },
  taught: { backgroundColor: colors.GREEN },
});
