/*
 * Tests the page of shared resources with real presses against the test school: who opens a note
 * in which role, and when a hidden resource leaves the list.
 */
import { HomeActions } from '#/actions';
import { getRouter, push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import { openAppInCourse, waitForIdle, waitUntil } from '../../../../test/app';
import { school } from '../../../../test/school';

async function open(phone: string, role: number) {
  const { screen, press } = await openAppInCourse(phone, { id: 'math', role });
  // The page looks in the stored groups to see whether the user belongs to the sharing one.
  // Without them, the member would be taken for a visitor and open the note with role 7 instead of
  // 1.
  await dispatchAsync(HomeActions.querySubGroupList({ schema_id: 'assigned' }));
  push('courseGroupShare');
  await screen.findByText('学习小组/第01组/小组分工');
  return { screen, press };
}

test.each([
  ['a member of the sub-group', '13800000011', 1, 1],
  ['another student, as a visitor,', '13800000012', 1, 7],
])('%s reads a shared note', async (_, phone, role, opensAs) => {
  const { screen, press } = await open(phone, role);
  expect(screen.queryByText('取消公开')).toBeNull();
  await press('查看');
  await waitUntil(() => getRouter().name === 'courseNoteWeb');
  const params = getRouter().params as Routes['courseNoteWeb'];
  expect(params).toMatchObject({ loginRole: opensAs, isSub: true, path: expect.stringContaining('mode=preview') });
});

test('a resource that a teacher hides disappears as soon as the server has accepted it', async () => {
  const { screen, press } = await open('13800000001', 3);
  // The first attempt gets no answer, so the resource has to stay in the list.
  await school.fail('resource/share', { drop: true });
  const shared = () => screen.queryByText('学习小组/第01组/小组分工');
  await press('取消公开');
  await press('确定');
  await waitForIdle();
  expect(shared()).toBeTruthy();
  // From here on the list can't be loaded anew, so the row can only go because the page leaves it
  // out itself.
  await school.fail('querySharedResource', { status: 502, times: 9 });
  await press('取消公开');
  await press('确定');
  await waitUntil(() => !shared());
  await screen.findByText('暂无公开资源');
  dispatch(HomeActions.hideAlertDialog());
});
