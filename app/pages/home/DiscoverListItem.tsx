/*
 * Draws one course as a pressable card, with the cover on the left and name, department, teachers
 * and counts beside it. It keeps no state and hands the whole course back to the caller on a
 * press.
 */
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomPressable, Desc, MainTitle } from '#/components';
import { getMainTeacherInfo, MOOC } from '#/domain/courses';
import type { DiscoverCourse } from '#/domain/discover';
import { t } from '#/i18n/t';
import { CourseCounts } from '#/parts/course/CourseCounts';
import { CourseCover } from '#/parts/course/CourseCover';

/**
 * Common start of the translation keys; text1 takes the department's name and text2 the number of
 * visits.
 */
const text =
  'home:renderContent.TeachingSpace.sub_page.courseDiscover.renderContent.DiscoverListView.renderItem.DiscoverListItem.render';

type DiscoverListItemProps = { item: DiscoverCourse; onPress: (item: DiscoverCourse) => void };

/** A course on the discover page. */
export function DiscoverListItem({ item, onPress }: DiscoverListItemProps) {
  // A department that is missing or only spaces is shown as '--'. A missing visit count gives an
  // empty text, while 0 is still shown as a number.
  const { name, departmentName, visitNum, courseMemberNum } = item;
  return (
    <CustomPressable style={styles.card} onPress={() => onPress(item)}>
      <CourseCover
        uri={item.cover_img}
        mooc={item.courseProperty === MOOC}
        info={[item.termName, item.domainName, item.schoolShortName]}
        style={styles.cover}
      />
      <View style={styles.about}>
        <MainTitle title={name} numberOfLines={1} />
        <Desc text={t(`${text}.text1`, { name: departmentName?.trim() || '--' })} numberOfLines={1} />
        <Desc text={getMainTeacherInfo(item.teachers).trim()} numberOfLines={1} />
        <View style={styles.counts}>
          <CourseCounts
            visits={visitNum == null ? '' : t(`${text}.text2`, { count: visitNum })}
            members={String(courseMemberNum ?? '')}
          />
        </View>
      </View>
    </CustomPressable>
  );
}

/**
 * The automatic top margin pushes the counts to the lower edge when the cover is taller than the
 * texts.
 */
const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  cover: { width: 140, minHeight: 90 },
  about: { flex: 1, gap: 2 },
  counts: { marginTop: 'auto' },
});
