/*
 * Drives the class flows of the course 'math' through actions and compares the class list in the
 * store, the toasts and the requests that arrive at the school. openClasses comes first in each
 * test: it signs in, sets the open course and waits for the two classes the school starts with.
 * The order of names matters, as a new class is put in front.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { getTargetClassList } from '#/domain/taskSettingsTargets';
import { HomeApi } from '#/net/api';
import { getRouter } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';
import { openApp, startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const group_id = 'math';
const names = () => readState(({ home }) => home.courseClassList).map(({ class_name }) => class_name);

/**
 * Counts the tracking requests whose body mentions the point anywhere, so it doesn't depend on the
 * shape of the body.
 */
const reported = async (point: string) =>
  (await school.requests('buriedPoint')).filter(({ body }) => JSON.stringify(body).includes(point)).length;

async function openClasses() {
  await startAs('13800000001');
  // createClass adds its result to the list just for the current course, so one has to be set.
  dispatch(HomeActions.setCourse({ id: group_id } as Course));
  dispatch(HomeActions.getClassList({ group_id }));
  await waitUntil(() => names().length);
}

test('creates a class, renames it and deletes it', async () => {
  await openClasses();
  dispatch(HomeActions.createClass({ group_id, class_name: '三班' }));
  await waitForToast('创建班级成功');
  expect(names()).toEqual(['三班', '一班', '二班']);

  // The new class stands first, so index 0 holds the id the server gave it.
  const { class_id = '' } = readState(({ home }) => home.courseClassList[0]) ?? {};
  dispatch(HomeActions.updateClass({ group_id, class_id, class_name: '实验班' }));
  await waitForToast('更新班级成功');
  expect(names()).toEqual(['实验班', '一班', '二班']);

  dispatch(HomeActions.deleteClass({ group_id, class_id }));
  await waitForToast('删除班级成功');
  expect(names()).toEqual(['一班', '二班']);
});

test('tasks can be assigned to a new class at once', async () => {
  await openClasses();
  dispatch(HomeActions.querySubGroupSchemaList({ group_id }));
  const targets = ({ home }: RootState) =>
    getTargetClassList({ schemas: home.subgroupSchemaList, groups: home.subgroupList });
  await waitUntil((state) => targets(state).length === 2);
  dispatch(HomeActions.createClass({ group_id, class_name: '三班' }));
  await waitUntil((state) => targets(state).some(({ group_name }) => group_name === '三班'));
  // At the computer, or by somebody else.
  await HomeApi.groupClass({ group_id, class_name: '四班' });
  // This class was created past the flows, so the store learns of it here: the loaded list has a
  // class that the sub-groups lack, which makes the flow reload them.
  dispatch(HomeActions.getClassList({ group_id }));
  await waitUntil((state) => targets(state).some(({ group_name }) => group_name === '四班'));
});

test('reports a new class to the learning records, but none that was refused', async () => {
  await openClasses();
  await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  dispatch(HomeActions.createClass({ group_id, class_name: '一班' }));
  await waitForToast('课程内班级名称有重复，请重新编辑班级名称。');
  dispatch(HomeActions.createClass({ group_id, class_name: '三班' }));
  // The point is sent from onSuccess, so the refused name adds nothing and the count ends at 1.
  await waitUntil(async () => (await reported('course-create-subclass')) === 1);
});

test.each([
  [
    'a name that is taken',
    HomeActions.createClass({ group_id, class_name: '一班' }),
    '课程内班级名称有重复，请重新编辑班级名称。',
  ],
  [
    'a class with students',
    HomeActions.deleteClass({ group_id, class_id: 'math-1' }),
    '该班级下有成员存在，不支持删除。',
  ],
])('keeps the classes as they are for %s', async (_, action, refusal) => {
  await openClasses();
  dispatch(action);
  await waitForToast(refusal);
  expect(names()).toEqual(['一班', '二班']);
});

test('keeps the classes when no answer comes', async () => {
  await openClasses();
  await school.fail('group/class/math-2', { drop: true });
  dispatch(HomeActions.deleteClass({ group_id, class_id: 'math-2' }));
  await waitForToast('网络请求失败，请检查网络！');
  expect(names()).toEqual(['一班', '二班']);
});

test('moves students to another class', async () => {
  await openClasses();
  await dispatchAsync(HomeActions.moveMemberToClass({ group_id, to_class_id: 'math-2', user_ids: ['1004'] }));
  await waitForToast('设置成员成功');
  dispatch(HomeActions.getClassMemberList({ group_id, class_id: 'math-2' }));
  // An empty list gives 0 and keeps the wait going; a filled one is returned itself.
  const [entry] = await waitUntil(({ home }) => home.courseClassMembers.length && home.courseClassMembers);
  expect(entry).toMatchObject({ id: 'math-2', data: [{ user_id: '1004', nickname: '陈小明' }] });
});
