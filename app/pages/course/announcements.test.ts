/*
 * Runs the announcement form against the test school, first with a refused request and then with
 * an accepted one.
 */
import { getRootState, push } from '#/session/navigation';
import { readState } from '#/session/session';
import { openApp, startAs, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { addAnnouncement } from './announcements';

test('the form of an announcement closes once the server has accepted it', async () => {
  const math = { group_id: 'math' };
  await startAs('13800000001');
  const { screen } = await openApp();
  await screen.findByLabelText('我的');
  push('courseNotice');
  const top = () => getRootState().routes?.at(-1)?.name;
  // `addAnnouncement` closes the screen that is current when it is called, so the form must be on
  // top by then.
  await waitUntil(() => top() === 'courseNotice');
  // Meant for the first request only: the identical second one must succeed.
  await school.fail('announcement/v2', { body: { success: false, code: 50001 } });
  await addAnnouncement({ ...math, content: '周五停课' });
  expect(top()).toBe('courseNotice');
  await addAnnouncement({ ...math, content: '周五停课' });
  expect(readState(({ home }) => home.remindSetting.content)).toBe('发布公告成功');
  expect(top()).toBe('root');
});
