/*
 * Draws a supervised course as a row with two places to press: the row itself calls onPress, and
 * the link inside it calls onShowDetail, both with the whole item.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Desc, Row, Title } from '#/components';
import type { SupervisedCourse } from '#/domain/supervision';
import { t } from '#/i18n/t';
import { CourseCover } from '#/parts/course/CourseCover';

const figures = t('home:renderContent.SupervisionSpace.renderContent.SupervisionCourseItem.render.text');

type SupervisionCourseItemProps = {
  item: SupervisedCourse;
  onPress: (item: SupervisedCourse) => void;
  onShowDetail: (item: SupervisedCourse) => void;
};

/** A course in the list of its supervisor. */
export function SupervisionCourseItem({ item, onPress, onShowDetail }: SupervisionCourseItemProps) {
  // The default for siteName matters for the link's label, where undefined would turn into a word.
  const { siteName = '', termName, domainName, departmentName, teacherName, coverImg } = item;
  // Missing parts are dropped before joining, so no separator is left over: 'A' and 'B' give 'A |
  // B', and 'A' alone gives 'A'.
  const info = [termName, domainName].filter(Boolean).join(' | ');
  return (
    <Row
      isBold
      title={siteName}
      picture={<CourseCover uri={coverImg} mooc={false} info={[info]} style={styles.cover} />}
      control={null}
      onPress={() => onPress(item)}
    >
      <View style={styles.people}>
        <Desc text={departmentName} numberOfLines={1} style={styles.department} />
        <Desc text={teacherName} numberOfLines={1} style={styles.teacher} />
      </View>
      <CustomPressable
        hitSlop={10}
        style={styles.link}
        aria-label={`${siteName} ${figures}`}
        onPress={() => onShowDetail(item)}
      >
        <Title title={figures} style={styles.blue} />
        <AppIcon.right color={colors.BLUE} />
      </CustomPressable>
    </Row>
  );
}

/**
 * With pointerEvents 'none' a touch on the names falls through to the row and counts as a press on
 * it. The department takes the free width, since the teacher's name is held to 60.
 */
const styles = StyleSheet.create({
  cover: { width: 160, height: 77 },
  people: { ...baseStyles.row_hsb_vc, pointerEvents: 'none', width: '100%', gap: 8 },
  department: { flex: 1 },
  teacher: { maxWidth: 60 },
  link: { ...baseStyles.row_vc, gap: 2, marginTop: sizes.WarpInTextLineDistance },
  blue: { fontSize: sizes.SubtitleFont, color: colors.BLUE },
});
