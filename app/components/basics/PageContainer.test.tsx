/*
 * Opens one page with a course set and one without, and watches the time of the last activity in
 * the session.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';
import { dispatch, session } from '#/session/session';
import { openApp, startAs, waitUntil } from '../../../test/app';

test('opening a page counts as studying only while a course is open', async () => {
  await startAs('13800000011');
  const { screen } = await openApp();
  await screen.findByLabelText('我的');
  dispatch(HomeActions.setCourse({ id: 'math' } as Course));
  push('courseNotice');
  await waitUntil(() => session.group_touch_time);
  // Must come before the push: the page reads the course as it opens, and that is what resets the
  // time to null.
  dispatch(HomeActions.clearCourseData());
  push('courseActive');
  await waitUntil(() => session.group_touch_time === null);
});
