/*
 * Draws the criteria of an evaluation as cards inside a titled box. The cards keep no score of
 * their own: the number shown comes from the criterion, and a change is reported to the parent,
 * which has to pass the new score back down.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, InputNumber, LineSeparator, MainTitle, Title } from '#/components';
import type { Criterion } from '#/domain/evaluation';

type EvaluationCourseCardProps = {
  item: Criterion;
  /**
   * Also the accessibility label of the number field, so it should tell the criteria apart.
   */
  title: string;
  disabled: boolean;
  /**
   * Gets the unchanged criterion together with the new score. A criterion without a score shows an
   * empty field, while a score of 0 shows 0.
   */
  onGradeChange: (item: Criterion, score: number) => void;
};

/** A criterion, and the points that are given for it. */
export const EvaluationCourseCard = ({ item, title, disabled, onGradeChange }: EvaluationCourseCardProps) => (
  <View style={styles.card}>
    <Title title={title} />
    <Desc text={item.description ?? '暂无说明'} />
    <View style={styles.score}>
      <Desc text="评星" />
      <InputNumber
        value={item.score === undefined ? '' : String(item.score)}
        min={0}
        max={item.contentValue}
        disabled={disabled}
        aria-label={title}
        onChange={(score) => onGradeChange(item, score)}
      />
    </View>
  </View>
);

type EvaluationCourseGridProps = { title: string; children: ReactNode };

/** The titled box around the criteria. */
export const EvaluationCourseGrid = ({ title, children }: EvaluationCourseGridProps) => (
  <View style={styles.grid}>
    <MainTitle title={title} style={styles.title} />
    <LineSeparator />
    {children}
  </View>
);

const styles = StyleSheet.create({
  grid: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  title: { padding: 12 },
  card: { gap: 6, padding: 12, borderBottomWidth: 1, borderColor: colors.GRAY },
  score: { ...baseStyles.row_vc, gap: 12 },
});
