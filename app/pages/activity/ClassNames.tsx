/*
 * Turns the class ids of an activity into the text of their names and shows it on one line, with
 * the full text in a popover. The names come from the course's class list in the store, and the
 * hook requests that list when it is empty.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { Desc, Popover, useQuery } from '#/components';
import { getCourseClassNames } from '#/domain/classroomPeople';
import { useCourseId } from '#/parts/course/useCourseId';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

export function useClassNames(class_ids: string[]) {
  const group_id = useCourseId();
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  // They may have failed to load with the course.
  const missing = group_id && !classes.length ? { group_id } : undefined;
  // The result of the query is not used here: the names follow `home.courseClassList`. With
  // classes in the store, or without a course id, `missing` is `undefined` and there are no fields
  // to ask with.
  useQuery((fields) => dispatchAsync(HomeActions.getClassList(fields)), missing);
  return getCourseClassNames(class_ids, classes);
}

/** The teaching classes that take part in an activity. */
export function ClassNames({ class_ids }: { class_ids: string[] }) {
  const names = useClassNames(class_ids);
  return (
    <View style={styles.names}>
      <Popover text={names} hitSlop={{ top: 8, bottom: 14 }}>
        <Desc text={names} numberOfLines={1} style={styles.name} />
      </Popover>
    </View>
  );
}

const styles = StyleSheet.create({
  names: { alignItems: 'center', minHeight: 28, paddingHorizontal: sizes.WarpRowDistance },
  name: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.WHITE },
});
