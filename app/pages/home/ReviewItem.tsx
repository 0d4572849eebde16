/*
 * Draws one course of a review batch as a card of four lines. Whether it has a button depends only
 * on onPress being passed, which lets the lists of current and of earlier batches share it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Button, Desc, MainTitle } from '#/components';
import type { AssessSiteApply } from '#/domain/assessment';
import { t } from '#/i18n/t';

const texts = 'home:renderContent.ReviewSpace.renderContent.ReviewListView.renderItem.ReviewItem.render';
/**
 * The type lists the texts that take a name; text1 and text3 take none and are read with t
 * directly. A field that is undefined becomes an empty name.
 */
const about = (text: 'text2' | 'text4' | 'text5' | 'text6' | 'text7' | 'text8', name = '') =>
  t(`${texts}.${text}`, { name });

type ReviewItemProps = {
  /**
   * Goes back to onPress as a whole, so the caller needs no lookup by id.
   */
  item: AssessSiteApply;
  /** opens the course; left out for batches that are over */
  onPress?: (item: AssessSiteApply) => void;
};

/** A course that has applied in a batch. */
export const ReviewItem = ({ item, onPress }: ReviewItemProps) => (
  <View style={styles.card}>
    <View style={styles.line}>
      <MainTitle title={item.siteName} numberOfLines={1} style={styles.long} />
      {onPress && (
        <Button
          text={t(`${texts}.text1`)}
          aria-label={`${item.siteName ?? ''} ${t(`${texts}.text1`)}`}
          size={SIZE}
          style={styles.button}
          onPress={() => onPress(item)}
        />
      )}
    </View>
    <View style={styles.line}>
      <Desc text={about('text2', item.activityName)} numberOfLines={1} style={styles.long} />
      <Text style={styles.score}>
        {t(`${texts}.text3`)}
        <Text style={styles.points}>{item.expertScore}</Text>
      </Text>
    </View>
    <View style={styles.line}>
      <Desc text={about('text4', item.coursenum)} style={styles.short} />
      <Desc text={about('text5', item.lastLevelName)} numberOfLines={1} style={styles.long} />
      <Desc text={about('text6', item.groupName)} numberOfLines={1} style={styles.long} />
    </View>
    <View style={[styles.line, styles.footer]}>
      <Desc text={about('text7', item.departmentName)} numberOfLines={1} style={styles.long} />
      <Desc text={about('text8', item.applyLevelName)} style={styles.short} />
    </View>
  </View>
);

/**
 * Can stand below the component because it is read only at render, when the module has loaded. As
 * a constant it is also the same object for all items.
 */
const SIZE = { height: 32, fontSize: sizes.SubtitleFont };
/**
 * The footer's margin of -12 cancels the card's padding, so its background reaches the sides and
 * the bottom, and its own padding of 12 puts the text back in line with the rows above. Change
 * these numbers together. In a row, long texts shrink while short ones keep their width.
 */
const styles = StyleSheet.create({
  card: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  line: { ...baseStyles.row_hsb_vc, gap: 12 },
  long: { flexShrink: 1 },
  short: { flexShrink: 0 },
  button: { paddingHorizontal: 14 },
  score: { flexShrink: 0, fontSize: sizes.SubtitleFont, lineHeight: 20, color: colors.MIDDLEBLACK },
  points: { fontWeight: 'bold', color: colors.RED },
  footer: { margin: -12, marginTop: 0, paddingHorizontal: 12, paddingVertical: 6, backgroundColor: colors.LIGHTBLUE },
});
