/*
 * Checks what happens to open course folders when others change the same course: folders deleted
 * elsewhere close, and deleting a folder takes late additions into account. openFolders builds a
 * stack of two nested folders, and the tests then change the school's data behind the app's back.
 * The app learns of it through a reload of the resources or from the answer to its own request.
 */
import { HomeActions } from '#/actions';
import type { ResourceNode } from '#/domain/records';
import { nodeOf } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openAppInCourse, openScreenNames, waitForIdle, waitForToast } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
/**
 * Base for new folders; each use below replaces the name and the parent.
 */
const folder = { group_id, type: 1, name: '例题', parent_id: 'math-limits', resource: {} };

/** A teacher has a folder open, and in it another one. */
async function openFolders(openHome = () => {}) {
  const opened = await openAppInCourse('13800000001', { id: group_id, creator: '1001', role: 3 });
  // Runs before the folders are pushed, so a home opened here lies beneath them.
  openHome();
  await dispatchAsync(HomeActions.getGroupResources({ group_id }));
  // The outer folder comes first, so the inner one ends up on top. Waiting for each name keeps the
  // pushes in that order.
  for (const id of ['math-limits', 'math-examples']) {
    const item = readState(({ home }) => nodeOf(home.courseResources, id)) as ResourceNode;
    push('courseFolder', { item });
    await opened.screen.findByText(item.name);
  }
  return opened;
}

test('a folder that another teacher has deleted closes with its subfolders, but not a form opened there', async () => {
  // The home of the course stays mounted below, and handles the events.
  const { screen, user, press } = await openFolders(() => push('courseDetail', { item: { id: group_id, role: 3 } }));
  push('courseCreateDiscuss', { isSubGroup: false, parent_id: 'math-examples' });
  await user.type(await screen.findByPlaceholderText('请输入讨论主题'), '夹逼');
  // The school now treats both folders as deleted, but the app does not know it yet. It first
  // hears of it when the form is rejected.
  await school.change('resources', 'math-limits', { del: 2 });
  await school.change('resources', 'math-examples', { del: 2 });
  await press('确定');
  await waitForToast('所属目录不存在，请刷新后重试。');
  // Only this reload shows the app that the folders are gone. The form above them must survive it
  // with its text.
  await dispatchAsync(HomeActions.getGroupResources({ group_id }));
  expect(screen.getByDisplayValue('夹逼')).toBeOnTheScreen();

  await press('返回');
  await press('离开');
  // Just the outer folder is announced, although the inner one closes with it.
  await waitForToast('文件夹《第一章 函数与极限》已被删除');
  expect(openScreenNames()).toBe('root,courseDetail');
});

test('a folder of another course than the current one does not close', async () => {
  await openFolders();
  // The new current course has no such folders in its tree, and that must not be taken for their
  // deletion.
  dispatch(HomeActions.setCourse({ id: 'mooc', role: 3 } as never));
  await dispatchAsync(HomeActions.getGroupResources({ group_id: 'mooc' }));
  await waitForIdle();
  expect(openScreenNames()).toBe('root,courseFolder,courseFolder');
});

test('deleting a folder asks again if others have just added something to it', async () => {
  const { screen, press } = await openFolders();
  const created = await HomeApi.addResource({ ...folder, name: '空的', parent_id: 'math-examples' } as never);
  // The id is needed to put something into the new folder without the app noticing.
  const parent_id = created?.success ? (created.data as ResourceNode).id : '';
  await dispatchAsync(HomeActions.getGroupResources({ group_id }));
  await press('空的 更多');
  await press('删除');
  await screen.findByText(/^是否确定删除《空的》？课程内/);
  const add = (name: string) => HomeApi.addResource({ ...folder, name, parent_id } as never);
  await add('新的');
  await press('是');
  // Agreeing is not enough once the contents have changed: the new question names what was added
  // since the last one. After the second addition it therefore names 《更新的》 alone.
  await screen.findByText(/《空的》？其中刚放入了《新的》，将一并删除。/);
  await add('更新的');
  await press('是');
  await screen.findByText(/《空的》？其中刚放入了《更新的》，将一并删除。/);
  // Two confirmations so far, and still no request to delete. The third goes through because
  // nothing was added in between.
  expect(await school.requests('delResource')).toEqual([]);
  await press('是');
  await waitForToast('删除成功');
});
