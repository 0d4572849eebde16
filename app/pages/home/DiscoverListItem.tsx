import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomFastImage, CustomPressable, Desc, MainTitle } from '#/components';
import { getMainTeacherInfo, MOOC } from '#/domain/courses';
import type { DiscoverCourse } from '#/domain/discover';
import { t } from '#/i18n/t';

const text =
  'home:renderContent.TeachingSpace.sub_page.courseDiscover.renderContent.DiscoverListView.renderItem.DiscoverListItem.render';

type DiscoverListItemProps = { item: DiscoverCourse; onPress: (item: DiscoverCourse) => void };

/** A course to look at. */
export function DiscoverListItem({ item, onPress }: DiscoverListItemProps) {
  const { name, departmentName, visitNum, courseMemberNum } = item;
  return (
    <CustomPressable style={styles.card} onPress={() => onPress(item)}>
      <Cover course={item} />
      <View style={styles.about}>
        <MainTitle title={name} numberOfLines={1} />
        <Desc text={t(`${text}.text1`, { name: departmentName?.trim() || '--' })} numberOfLines={1} />
        <Desc text={getMainTeacherInfo(item.teachers).trim()} numberOfLines={1} />
        <View style={styles.counts}>
          {visitNum != null && <Desc text={t(`${text}.text2`, { count: visitNum })} numberOfLines={1} />}
          {courseMemberNum != null && (
            <View style={styles.members}>
              <AppIcon.morentouxiang color={colors.PLACEHOLDER} />
              <Desc text={courseMemberNum} />
            </View>
          )}
        </View>
      </View>
    </CustomPressable>
  );
}

function Cover({ course }: { course: DiscoverCourse }) {
  const info = [course.termName, course.domainName, course.schoolShortName].filter((piece) => piece?.trim());
  return (
    <View style={styles.cover}>
      <CustomFastImage
        uri={course.cover_img}
        defaultSource={require('#/assets/img/course/cover.svg')}
        resizeMode="cover"
        style={StyleSheet.absoluteFill}
      />
      {course.courseProperty === MOOC && <Desc text="MOOC" style={styles.mooc} />}
      <Desc text={info.join(' | ')} numberOfLines={2} style={styles.info} />
    </View>
  );
}

const small = { fontSize: 10, lineHeight: 14 };
const styles = StyleSheet.create({
  card: { flexDirection: 'row', gap: 10, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  cover: { width: 140, minHeight: 90, borderRadius: sizes.SmallRadius, overflow: 'hidden' },
  mooc: {
    ...small,
    position: 'absolute',
    top: 0,
    right: 0,
    paddingHorizontal: 6,
    fontWeight: 'bold',
    color: colors.WHITE,
    backgroundColor: colors.YELLOW,
    borderBottomLeftRadius: sizes.SmallRadius,
  },
  info: {
    ...small,
    marginTop: 'auto',
    paddingHorizontal: 6,
    paddingVertical: 2,
    textAlign: 'center',
    color: colors.WHITE,
    backgroundColor: 'rgba(0, 0, 0, 0.4)',
  },
  about: { flex: 1, gap: 2 },
  counts: { ...baseStyles.row_hsb_vc, marginTop: 'auto' },
  members: { ...baseStyles.row_vc, gap: 3 },
});
