/*
 * Checks moving resources between folders of a course, through the page and against a simulated
 * school. A helper opens the page for one resource, after which the tests walk the folders by
 * pressing their names and read the result from the resource tree in the store. Refused moves,
 * double presses and changes made elsewhere in the meantime are covered.
 */
import { HomeActions } from '#/actions';
import type { Course, ResourceNode } from '#/domain/records';
import { childrenOf, nodeOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { getRouter, push } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { openAppInCourse, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/** A teacher is about to move a resource of the mathematics course. */
async function move(id: string) {
  const { screen, user } = await openAppInCourse('13800000001', { id: 'math', role: 3 });
  // The home of the course loads the resources.
  push('courseDetail', { item: { id: 'math', role: 3 } as Course });
  // Waits until the tree in the store contains the resource, because the page takes the whole node
  // as its parameter.
  const item = await waitUntil(({ home }) => nodeOf(home.courseResources, id));
  push('courseResourceMove', { item });
  await screen.findByText('移动资源');
  // Works for folders and for buttons such as 移动到此 and 上一步 alike, as it goes by the accessible
  // name.
  const enter = async (folder: string) => user.press(await screen.findByRole('button', { name: folder }));
  return { screen, user, enter };
}
const inside = (folder: string) =>
  readState(({ home }) => childrenOf(home.courseResources, folder).map(({ name }) => name));

test('a folder can not be moved into itself, a subfolder or its current folder', async () => {
  const { screen, enter } = await move('math-limits');
  // The page starts at the top, which is where this folder already lies.
  await enter('移动到此');
  await waitForToast('移至目录与源目录相同');
  await enter('第一章 函数与极限');
  await enter('移动到此');
  await waitForToast('您不能把文件夹移动到它的子文件夹中');
  await enter('例题');
  await screen.findByText('暂无数据');
  // From 例题 one step back leads to the chapter and a second one to the top, where 上一步 is no longer
  // offered.
  await enter('上一步');
  await enter('例题');
  await enter('上一步');
  await enter('上一步');
  await screen.findByText('第二章 导数与微分');
  expect(screen.queryByText('上一步')).toBeNull();
  // The refusals come from the app itself, before anything is sent.
  expect(await school.requests('moveResource')).toEqual([]);
});

test('a file can be moved into a new folder; pressing the buttons twice creates and moves once', async () => {
  const { screen, user, enter } = await move('math-plan');
  await enter('第三章 积分');
  await screen.findByText('暂无数据');
  // Keeps the first request open while the second press arrives; with an instant answer the two
  // presses would not overlap.
  await school.delay('resource/addResource', 200);
  const create = screen.getByText('新建文件夹');
  await user.press(create);
  await user.press(create);
  await waitForToast('资源创建成功');
  expect(inside('math-integrals')).toEqual(['新建文件夹']);

  const [folder] = readState(({ home }) => childrenOf(home.courseResources, 'math-integrals'));
  // The new folder and the button that creates folders now share a name; the folder comes first.
  await user.press(screen.getAllByRole('button', { name: '新建文件夹' })[0] as never);
  await screen.findByText('暂无数据');
  await school.delay('moveResource', 200);
  await enter('移动到此');
  await enter('移动到此');
  await waitUntil(() => getRouter().name !== 'courseResourceMove');
  await waitUntil(() => inside(folder?.id ?? '').includes('教学进度.pdf'));
  expect(await school.requests('moveResource')).toHaveLength(1);
});

test('a resource that was moved meanwhile is moved by the second press; if it was deleted, the page closes', async () => {
  const { enter } = await move('math-plan');
  const fields = { group_id: 'math', node_ids: ['math-plan'], from_parent_id: 'math-root' };
  // Moves the file behind the page's back, so the store still names `math-root` as its parent and
  // the first press sends an outdated origin.
  await HomeApi.moveResource({ ...fields, parent_id: 'math-derivatives' });
  await enter('第三章 积分');
  await enter('移动到此');
  await waitForToast('所属目录不存在，请刷新后重试。');
  // The refused move must have renewed the tree before the second press, which can then send the
  // right origin.
  await waitUntil(() => inside('math-derivatives').includes('教学进度.pdf'));
  await enter('移动到此');
  await waitUntil(() => getRouter().name !== 'courseResourceMove');
  await waitUntil(() => inside('math-integrals').includes('教学进度.pdf'));

  push('courseResourceMove', {
    item: readState(({ home }) => nodeOf(home.courseResources, 'math-plan')) as ResourceNode,
  });
  await HomeApi.delResource({ group_id: 'math', node_id: 'math-plan' });
  // Deleting through the service leaves the store as it was; the page learns of it only from this
  // reload.
  dispatch(HomeActions.getGroupResources({ group_id: 'math' }));
  await waitForToast('《教学进度.pdf》已被删除');
  await waitUntil(() => getRouter().name !== 'courseResourceMove');
});
