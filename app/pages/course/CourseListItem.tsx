/*
 * Draws one course as a pressable card: the name on top, the cover on the left, and school,
 * teacher and counts beside it. `Cover` adds the term, the labels for publicity and origin, and a
 * badge while a class is running. The card holds no state; presses hand the whole course back to
 * the parent.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Desc, MainTitle } from '#/components';
import {
  getCourseOriginTypeName,
  getCoursePublicTypeName,
  getMainTeacherInfo,
  isRunning,
  MOOC,
} from '#/domain/courses';
import type { Course } from '#/domain/records';
import { VISITOR } from '#/domain/roles';
import { CourseCounts } from '#/parts/course/CourseCounts';
import { CourseCover, coverText } from '#/parts/course/CourseCover';

/**
 * `memo` compares these props by identity. A card skips rendering only if the parent passes the
 * same course object and the same handler functions again, so inline handlers in a parent undo the
 * benefit.
 */
type CourseListItemProps = {
  item: Course;
  onPress?: (item: Course) => void;
  onLongPress?: (item: Course) => void;
};

/** A course in a list. Memoized, since the lists are long. */
export const CourseListItem = memo(function CourseListItem({ item, onPress, onLongPress }: CourseListItemProps) {
  // The counts below are tested with `== null`, which matches null and undefined but not zero: 0
  // visits show as 访问量：0次, while an unknown number gives an empty text. A long press is ignored
  // for visitors, even if the parent passes a handler.
  const { name, department_name, visit_number, member_count } = item;
  return (
    <CustomPressable
      style={styles.card}
      onPress={() => onPress?.(item)}
      onLongPress={() => item.role !== VISITOR && onLongPress?.(item)}
    >
      <MainTitle title={name} numberOfLines={1} />
      <View style={styles.content}>
        <Cover course={item} />
        <View style={styles.about}>
          {department_name?.trim() && <Desc text={`学院：${department_name}`} numberOfLines={1} />}
          <Desc text={getMainTeacherInfo(item.teachers)} numberOfLines={1} />
          <CourseCounts
            visits={visit_number == null ? '' : `访问量：${visit_number}次`}
            members={member_count == null ? '' : `${member_count}人`}
          />
        </View>
      </View>
    </CustomPressable>
  );
});

function Cover({ course }: { course: Course }) {
  const info = [
    course.term_name,
    getCoursePublicTypeName(course.public_type, true),
    getCourseOriginTypeName(course.origin_type),
  ];
  // For a course that is not running this is `false`, which React renders as nothing.
  const running = isRunning(course) && (
    <View style={styles.running}>
      <AppIcon.having_class color={colors.WHITE} />
      <Desc text="课程进行中" style={styles.runningText} />
    </View>
  );
  return (
    <CourseCover
      uri={course.cover_img}
      mooc={course.course_property === MOOC}
      info={info}
      mark={running}
      style={styles.cover}
    >
      <View>
        <Desc text={course.custom_info} numberOfLines={2} style={coverText} />
      </View>
    </CourseCover>
  );
}

/**
 * Shared by the cover and the column beside it. As a minimum for the column, it keeps the text at
 * least as tall as the picture and still lets it grow.
 */
const HEIGHT = 77;
const styles = StyleSheet.create({
  card: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  content: { flexDirection: 'row', gap: 10 },
  cover: { width: 160, height: HEIGHT },
  running: { ...baseStyles.row_vc, gap: 2, paddingHorizontal: 5, paddingVertical: 1, backgroundColor: colors.YELLOW },
  runningText: { fontSize: 10, lineHeight: 14, color: colors.WHITE },
  about: { ...baseStyles.column_vsb, flex: 1, minHeight: HEIGHT },
});
