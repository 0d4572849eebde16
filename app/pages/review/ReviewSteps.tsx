/*
 * Draws one row for each stage that stepsOf derives from the batch info, with an icon and a
 * connecting line on the left and the texts on the right.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, Title } from '#/components';
import { type SiteApplyBatchInfo, stepsOf } from '#/domain/assessment';
import { formatDate } from '#/domain/dates';
import { t } from '#/i18n/t';

/**
 * Looked up once, when the module is first imported, and shown under each stage alike.
 */
const desc = t('home:renderContent.ReviewSpace.sub_page.courseReviewDetail.getStepsData.desc');

/** The stages of a batch as a timeline, with those that it has reached in green. */
export function ReviewSteps({ info }: { info: SiteApplyBatchInfo }) {
  const steps = stepsOf(info);
  // Without this, an empty white card would remain for a batch that has no stages.
  if (!steps.length) return null;
  return (
    <View style={styles.card}>
      {steps.map(({ stageId, stageName, startTime, isReached }, index) => {
        // The line below an icon shares its colour: if two of three stages are reached, the line
        // from the second to the third is green, too.
        const color = isReached ? colors.GREEN : colors.LimitGRAY;
        const isLast = index === steps.length - 1;
        return (
          <View key={stageId} style={styles.step}>
            <View style={styles.way}>
              <AppIcon.complete size={sizes.BigIcon} color={color} />
              {!isLast && <View style={[styles.line, { backgroundColor: color }]} />}
            </View>
            <View style={[styles.about, !isLast && styles.apart]}>
              <Title title={stageName} />
              <Desc text={desc} />
              <Desc text={formatDate(startTime)} />
            </View>
          </View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  step: { flexDirection: 'row', gap: 12 },
  way: { ...baseStyles.column_hc, gap: 4, paddingTop: 1 },
  line: { flex: 1, width: 2, marginBottom: 3, borderRadius: 1 },
  about: { flex: 1, gap: 2 },
  apart: { paddingBottom: 16 },
});
