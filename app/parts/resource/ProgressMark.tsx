import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components';

const MARK_SIZE = 18;
/** The width of the column before the rows, where their progress shows. */
export const PROGRESS_WIDTH = MARK_SIZE + sizes.WarpInRowDistance;

/** The icon font draws circles smaller than their size. */
const OUTLINE_ICON_SIZE = 22;
const marks = [
  { label: '未授课', mark: <AppIcon.complete size={OUTLINE_ICON_SIZE} color={colors.PLACEHOLDER} /> },
  { label: '已授课', mark: <AppIcon.agree size={12} color={colors.WHITE} /> },
  { label: '空文件夹', mark: <AppIcon.circle size={OUTLINE_ICON_SIZE} color={colors.PLACEHOLDER} /> },
];
const TAUGHT = 1;

type ProgressMarkProps = {
  /** from `getResourceStatus` */
  status: number;
  isFirst: boolean;
  isLast: boolean;
  /** the row's padding above its name */
  topPadding: number;
};

/** Shows whether a row of a folder has been taught. A line connects the marks of all rows. */
export function ProgressMark({ status, isFirst, isLast, topPadding }: ProgressMarkProps) {
  const { label, mark } = marks[status] ?? {};
  return (
    <View style={styles.column}>
      <View style={[styles.line, { paddingTop: topPadding }, isFirst && styles.end]} />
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
    width: MARK_SIZE,
  },
  line: { flex: 1, width: 1, backgroundColor: colors.LimitGRAY },
  end: { backgroundColor: 'transparent' },
  disc: { ...baseStyles.row_hc_vc, width: MARK_SIZE, height: MARK_SIZE, borderRadius: MARK_SIZE / 2 },
  taught: { backgroundColor: colors.GREEN },
});
