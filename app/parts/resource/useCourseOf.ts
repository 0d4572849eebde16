import { useSelector } from 'react-redux';
import type { Opened } from '#/session/routes';
import type { RootState } from '#/state';

/** The course of what a screen shows: the open one, unless a link led to a resource of another. */
export function useCourseOf(opened: Pick<Opened, 'course'> | undefined) {
  const open = useSelector(({ home }: RootState) => home.course);
  return opened?.course ?? open;
}
