/*
 * Turns the batch info into a card of translated lines, with the level in a larger font on top.
 * Fields that may still be missing go through a fallback, so that each line has something to show.
 */
import { StyleSheet, Text, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Title } from '#/components';
import type { SiteApplyBatchInfo } from '#/domain/assessment';
import { formatDate } from '#/domain/dates';
import { t } from '#/i18n/t';

const texts = 'home:renderContent.ReviewSpace.sub_page.courseReviewDetail.renderReviewInfo';
/**
 * The batch period is shown in whole days, while addTime below uses the default format of
 * formatDate.
 */
const day = (date?: string) => formatDate(date, 'YYYY-MM-DD');

/** The level that a course applied for, and the result so far. */
export function ReviewSummary({ info }: { info: SiteApplyBatchInfo }) {
  const { applyLevelName, addTime, batchStatusName = '', batchStartTime, batchEndTime } = info;
  // The || also replaces an empty string, not just undefined, with the text for "empty". The
  // status name above has a default of its own, which applies to undefined only.
  const nameField = (name?: string) => ({ name: name || t(`${texts}.empty`) });
  return (
    <View style={styles.card}>
      <Text style={styles.level}>
        {t(`${texts}.text1`)}
        <Text style={styles.name}>{applyLevelName}</Text>
      </Text>
      <Title title={formatDate(addTime)} />
      <Title title={t(`${texts}.text2`, { name: batchStatusName })} />
      <Title title={t(`${texts}.text3`, { time1: day(batchStartTime), time2: day(batchEndTime) })} />
      <Title title={t(`${texts}.text4`, nameField(info.applyStatus))} />
      <Title title={t(`${texts}.text5`, nameField(info.assessLevelName))} />
      <Title title={t(`${texts}.text6`, nameField(info.assessTime))} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  level: { fontSize: sizes.MainTitleFont, lineHeight: 24, fontWeight: 'bold', color: colors.BLACK },
  name: { color: colors.BLUE },
});
