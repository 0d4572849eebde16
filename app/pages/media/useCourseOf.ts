import { useSelector } from 'react-redux';
import type { Opened } from '#/session/routes';
import type { RootState } from '#/state';

/** The course of a screen's resource: the current one, unless a link led to a resource of another course. */
export function useCourseOf(opened: Pick<Opened, 'course'> | undefined) {
  const currentCourse = useSelector(({ home }: RootState) => home.course);
  return opened?.course ?? currentCourse;
}
