import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { FailedLine, Rows, SettingItem, useQuery } from '#/components';
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/** Announcements have pages of their own. */
const ANNOUNCEMENTS = '课程公告';

/** The chapters of a course's outline. */
export function OutlineRows({ course, mode }: { course: Partial<Course>; mode: 'edit' | 'preview' }) {
  const { id: group_id = '' } = course;
  const outlines = useSelector(({ home }: RootState) => home.courseOutlines);
  // The menu that leads here has requested them, but that may have failed.
  const { failed, retry } = useQuery(
    (missing) => dispatchAsync(HomeActions.getCourseOutline(missing)),
    outlines.length ? undefined : { group_id },
  );
  if (failed) return <FailedLine text="课程大纲加载失败" onRetry={retry} />;
  const chapters = outlines.filter(({ title }) => title !== ANNOUNCEMENTS);
  return (
    chapters.length > 0 && (
      <Rows>
        {chapters.map((item) => (
          <SettingItem
            key={item.id}
            title={item.title}
            onPress={() => push('courseOutline', { item, mode, title: item.title })}
          />
        ))}
      </Rows>
    )
  );
}
