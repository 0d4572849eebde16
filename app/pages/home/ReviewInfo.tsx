/*
 * Draws two cards from data that the parent has loaded: three totals over all reviews, and a
 * select for the batch with its progress. It keeps no state, so a choice goes straight to the
 * parent through batches and the new counts come back as props.
 */
import type { ComponentProps } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomSelect, Desc, ProgressView } from '#/components';
import type { AssessStatistics } from '#/domain/assessment';
import { t } from '#/i18n/t';

const texts = 'home:renderContent.ReviewSpace.renderContent.ReviewListView.renderInfo.ReviewInfo';

type ReviewInfoProps = {
  /**
   * Both this and counts are undefined until they are loaded; the totals then show '--' and the
   * sentence below the bar has no number.
   */
  statistics?: AssessStatistics;
  /** number of courses in the batch without and with a score */
  counts?: { open: number; done: number };
  /**
   * Spread last into the select, but limited to these three props, so the title, width and style
   * set here cannot be replaced.
   */
  batches: Pick<ComponentProps<typeof CustomSelect<string>>, 'data' | 'value' | 'onValueChange'>;
};

/** The user's progress in all reviews, and in those of the chosen batch. */
export const ReviewInfo = ({ statistics, counts, batches }: ReviewInfoProps) => (
  <View style={styles.cards}>
    <View style={[styles.card, styles.columns]}>
      <Count text={t(`${texts}.renderHeaderCard.text1`)} statistics={statistics} name="totalCount" />
      <Count text={t(`${texts}.renderHeaderCard.text2`)} statistics={statistics} name="assessCount" />
      <Count text={t(`${texts}.renderHeaderCard.text3`)} statistics={statistics} name="assessNotCount" />
    </View>
    <View style={styles.card}>
      <View style={styles.batch}>
        <AppIcon.certificate size={sizes.BigMoreIcon} color={colors.BLUE} />
        <CustomSelect title={t(`${texts}.renderInfo.text1`)} width={0} style={styles.select} {...batches} />
      </View>
      <ProgressView
        percent={counts && (counts.done / (counts.open + counts.done)) * 100}
        style={styles.track}
        progressStyle={styles.done}
      />
      <Desc
        text={[t(`${texts}.renderInfo.text2`), counts?.done ?? '', t(`${texts}.renderInfo.text3`)].join('')}
        style={styles.words}
      />
    </View>
  </View>
);

/**
 * Since name must be a key of the statistics, a misspelt one does not compile.
 */
type CountProps = { text: string; statistics?: AssessStatistics; name: keyof AssessStatistics };

/**
 * '--' means that nothing is loaded yet, while a field missing from loaded statistics counts as 0.
 */
const Count = ({ text, statistics, name }: CountProps) => (
  <View style={styles.column}>
    <Desc text={text} />
    <Text style={styles.count}>{statistics ? (statistics[name] ?? 0) : '--'}</Text>
  </View>
);

/**
 * The bar's percentage is done / (open + done) * 100, so 2 done and 6 open give 25. The select has
 * a width of 0 and grows from there, which makes it fill what the icon leaves of the row. In the
 * first card the gap of 0 wins over the card's 12, because columns comes later in the style array.
 */
const styles = StyleSheet.create({
  cards: { gap: sizes.ListWarpInColumnDistance, marginBottom: 4 },
  card: { gap: 12, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  columns: { flexDirection: 'row', gap: 0 },
  column: { ...baseStyles.column_hc, flex: 1, gap: 4 },
  count: { fontSize: 22, lineHeight: 32, fontWeight: 'bold', color: colors.BLACK },
  batch: { ...baseStyles.row_vc, gap: 10 },
  select: { flexGrow: 1 },
  track: { height: 10, backgroundColor: colors.LIGHTGRAY },
  done: { backgroundColor: colors.BLUE },
  words: { textAlign: 'center' },
});
