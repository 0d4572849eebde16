/*
 * Renders courses as cards in a `PagedList` keyed by course id, handing `enterCourse` the pressed
 * course and passing the optional `pager` and `filterKey` straight through to the list.
 */
import { PagedList, type Pager } from '#/components';
import type { Course } from '#/domain/records';
import { CourseListItem } from './CourseListItem';

type CourseListViewProps = {
  rows: Course[];
  enterCourse: (course: Course) => void;
  onLongPress?: (course: Course) => void;
  pager?: Partial<Pager>;
  filterKey?: string;
};

/** Every list of courses. */
export const CourseListView = ({ rows, enterCourse, onLongPress, ...rest }: CourseListViewProps) => (
  <PagedList
    data={rows}
    keyExtractor={({ id }) => id}
    renderItem={({ item }) => <CourseListItem item={item} onPress={enterCourse} onLongPress={onLongPress} />}
    {...rest}
  />
);
