import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';
import { put, session } from '#/session/session';
import { openApp, startAs, until } from '../../../test/app';

test('opening a page counts as studying only while a course is open', async () => {
  await startAs('13800000011');
  const { screen } = await openApp();
  await screen.findByLabelText('我的');
  put(HomeActions.setCourse({ id: 'math' } as Course));
  push('courseNotice');
  await until(() => session.group_touch_time);
  put(HomeActions.clearCourseData());
  push('courseActive');
  await until(() => session.group_touch_time === null);
});
