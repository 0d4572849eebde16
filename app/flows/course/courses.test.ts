/*
 * Follows a course through its life from the user's side: creating, deleting, leaving, joining,
 * changing and opening it. Tests that expect a list entry to change first load that list with
 * `teaches` or `studies`, then dispatch the action and wait for its toast or for the state.
 * Refusals and lost answers are prepared on `school` beforehand. Several checks concern fields
 * that the action never sent, which must survive in the list.
 */
import { HomeActions } from '#/actions';
import type { Course } from '#/domain/records';
import { canBePublic } from '#/domain/tree';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openApp, openScreenNames, startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * Besides returning the course, this fills `courseTeachList`, which later steps need to see an
 * entry change or disappear. The wait fails if no course has exactly this name.
 */
const teaches = async (name: string) => {
  dispatch(HomeActions.getTeamTeacherList({ time_flag: 1 }));
  return waitUntil(({ home }) => home.courseTeachList.find((course) => course.name === name));
};
/**
 * Does the same for `courseStuList`, the list of a student.
 */
const studies = async (name: string) => {
  dispatch(HomeActions.getTeamStudentList({ time_flag: 1 }));
  return waitUntil(({ home }) => home.courseStuList.find((course) => course.name === name));
};

const now = new Date();
/**
 * The course starts now and ends 9e9 ms later, about 104 days, so it is running while the test
 * looks for it.
 */
const form = {
  siteName: '概率论',
  description: '',
  startTime: now.toISOString(),
  endTime: new Date(now.getTime() + 9e9).toISOString(),
  schoolId: '1',
  termCode: '',
  domainCode: '',
  lock: 1,
  joinType: 1,
  publicType: 3,
  courseProperty: '1',
  download: 2,
  reourceTree: 2,
  statistics: 2,
};

test('offers a new course to its creator, who opens it in place of the form', async () => {
  await startAs('13800000001');
  const { screen, user } = await openApp();
  // The first screen must be in place before the form is pushed on top, as the check at the end
  // compares the whole stack.
  await waitUntil(() => openScreenNames() === 'root');
  push('courseCreate');
  dispatch(HomeActions.createGroup({ ...form, time_flag: 1 }));

  await screen.findByText(/^课程《概率论》（课程号：\d+）已经创建成功，/);
  const listed = await waitUntil(({ home }) => home.courseTeachList.find(({ name }) => name === '概率论'));
  expect(await waitUntil(({ home }) => home.teamCountNum?.t1)).toBeGreaterThan(4);

  // Confirming puts the course where the form was. The stack ends as root and courseDetail, so
  // going back does not lead to the form again.
  await user.press(screen.getByText('确认'));
  expect(openScreenNames()).toBe('root,courseDetail');
  // The form contains neither a role nor teachers, so both must have been added on the way to the
  // list.
  expect(listed).toMatchObject({ role: 3, teachers: [{ role: 3, nickname: '王老师' }] });
});

test('drops a deleted course from the list, and keeps one that may not be deleted', async () => {
  await startAs('13800000001');
  const locked = await teaches('线性代数');
  // The lock is set on the school after the list was loaded, so the entry in the state dates from
  // before it.
  await school.change('courses', locked.id, { lock: 2 });
  dispatch(HomeActions.deleteGroup({ group_id: locked.id }));
  await waitForToast('课程被锁定。');

  dispatch(HomeActions.deleteGroup({ group_id: 'math' }));
  await waitForToast('《高等数学》课程删除成功');
  await waitUntil(({ home }) => home.teamCountNum?.t1);
  const names = readState(({ home }) => home.courseTeachList).map(({ name }) => name);
  expect(names).toContain('线性代数');
  // Both names are checked against one reading of the list: the refused deletion must leave its
  // course there, and the successful one must remove its own.
  expect(names).not.toContain('高等数学');
});

test('lets a student leave a course', async () => {
  await startAs('13800000011');
  await studies('高等数学');
  // The first attempt loses its connection. The list must still have two courses afterwards, as a
  // course may go only once the school has confirmed it.
  await school.fail('group/quitGroup', { drop: true });
  dispatch(HomeActions.quitGroup({ group_id: 'math' }));
  await waitForToast('网络请求失败，请检查网络！');
  expect(readState(({ home }) => home.courseStuList)).toHaveLength(2);

  dispatch(HomeActions.quitGroup({ group_id: 'math' }));
  await waitForToast('退出成功');
  expect(readState(({ home }) => home.courseStuList).map(({ name }) => name)).toEqual(['人工智能导论']);
  // One of two studied courses is left, which takes the count from 2 to 1.
  expect(await waitUntil(({ home }) => home.teamCountNum?.s1)).toBe(1);
});

test('an assistant who leaves a course no longer has it in the list', async () => {
  await startAs('13800000002');
  // An assistant's course is in the list of taught courses and not in that of studied ones, so
  // leaving has to remove it from there.
  await teaches('高等数学');
  dispatch(HomeActions.quitGroup({ group_id: 'math' }));
  await waitForToast('退出成功');
  expect(readState(({ home }) => home.courseTeachList)).toEqual([]);
});

describe('joining a course', () => {
  // The class id is derived from the course, so `art` becomes `art-1`. The payload is spread last
  // and could therefore replace the class or the role.
  const join = (payload: { group_id: string; join_type: number }) =>
    dispatchAsync(HomeActions.applyJoinGroup({ class_id: `${payload.group_id}-1`, role: 1, ...payload }));
  beforeEach(() => startAs('13800000041'));

  test('freely', async () => {
    // The course is set to join type 2 on the school, matching the type sent in the application.
    await school.change('courses', 'art', { join_type: 2 });
    expect(await join({ group_id: 'art', join_type: 2 })).toMatchObject({ success: true });
    await waitForToast('已加入开放群组');
    // The test never asks for this list itself, so the course appears because joining brings it
    // in.
    await waitUntil(({ home }) => home.courseStuList.find(({ name }) => name === '西方艺术史'));
  });

  test('after approval, with only one application', async () => {
    expect(await join({ group_id: 'art', join_type: 1 })).toMatchObject({ success: true });
    await waitForToast('加入申请已发送');
    // The same application is sent again while the first is pending, and this time the answer is a
    // refusal with its own code.
    expect(await join({ group_id: 'art', join_type: 1 })).toMatchObject({ success: false, code: 3003224 });
  });

  test('of another school is refused, without a toast since the screen explains it', async () => {
    // A refusal resolves the promise instead of rejecting it, so the caller can read the code and
    // the message from the answer.
    const answer = await join({ group_id: 'english', join_type: 1 });
    expect(answer).toMatchObject({ success: false, code: 3003216, message: expect.stringContaining('本校') });
    expect(readState(({ home }) => home.remindSetting.content)).toBe('');
  });
});

describe('changing a course', () => {
  // The course id is given twice, once for the action and once inside the data sent with it.
  // Nothing is awaited here, so every test has to wait for the effect itself.
  const change = (updateInfo: object) =>
    dispatch(HomeActions.updateGroup({ group_id: 'math', updateInfo: { group_id: 'math', ...updateInfo } }));
  // The parameter names just the part of the state it reads, so the function fits both `readState`
  // and `waitUntil`.
  const inList = ({ home }: { home: { courseTeachList: Course[] } }) =>
    home.courseTeachList.find(({ id }) => id === 'math');

  test('keeps its teachers in the list', async () => {
    await startAs('13800000001');
    // The course is opened as well as listed, so a change has two copies to reach: `home.course`
    // and the entry in the list.
    dispatch(HomeActions.setCourse(await teaches('高等数学')));
    change({ siteName: '高等数学（上）' });
    await waitForToast('更新成功');
    expect(readState(inList)).toMatchObject({
      name: '高等数学（上）',
      role: 3,
      member_count: 4,
      teachers: [{ nickname: '王老师' }],
    });

    dispatch(HomeActions.updateGroupTheme({ group_id: 'math', custom_info: '周一 3、4 节' }));
    await waitForToast('封面标题设置成功！');
    expect(readState(({ home }) => home.course.custom_info)).toBe('周一 3、4 节');
    expect(readState(inList)).toMatchObject({ custom_info: '周一 3、4 节' });

    dispatch(HomeActions.updateGroupTheme({ group_id: 'math', custom_info: '周二 1、2 节' }));
    // The open course is cleared before the answer can arrive. The entry in the list must get the
    // new text all the same, without relying on `home.course`.
    dispatch(HomeActions.clearCourseData());
    await waitUntil((state) => inList(state)?.custom_info === '周二 1、2 节');

    dispatch(HomeActions.groupResourceAutoPublic({ group_id: 'math', is_resource_auto_public: true }));
    await waitForToast('设置成功');
    expect(readState(inList)).toMatchObject({ is_resource_auto_public: true, teachers: [{ nickname: '王老师' }] });
  });

  test('shows in the list, even if the answer does not contain the course', async () => {
    await startAs('13800000001');
    dispatch(HomeActions.setCourse(await teaches('高等数学')));
    // The prepared answer below carries no course, so the record is renamed directly. The new name
    // is then there to be found when the course is loaded again.
    await school.change('courses', 'math', { name: '高等数学（上）' });
    await school.fail('group/updateGroup', { body: { success: true, data: null } });
    change({ siteName: '高等数学（上）' });
    await waitUntil((state) => inList(state)?.name === '高等数学（上）');
    // Role and member count were not sent with the change; they must be kept when the new name is
    // merged in.
    expect(readState(({ home }) => home.course)).toMatchObject({ name: '高等数学（上）', role: 3, member_count: 4 });
  });

  test('is refused for students', async () => {
    await startAs('13800000011');
    change({ siteName: '我的课' });
    await waitForToast('没有权限。');
    // Finding the course under its old name shows that the refused change did not reach the
    // school.
    expect(await studies('高等数学')).toBeTruthy();
  });
});

test('shows all resources to students, and loads them again', async () => {
  await startAs('13800000001');
  dispatch(HomeActions.groupResourceAllPublic({ group_id: 'math', is_all_public: true }));
  await waitForToast('设置全部公开成功');
  // Waiting for a list with entries matters, because `every` is true for an empty one and the
  // check below would then prove nothing.
  const nodes = await waitUntil(({ home }) => home.courseResources.length && home.courseResources);
  // Questions show only as tasks.
  expect(nodes.every((node) => (node.public === 2) === canBePublic(node))).toBe(true);
});

test('loads what the screens of a course need, though single answers are lost', async () => {
  await startAs('13800000001');
  // Each of these four requests loses its answer once. The lists can fill only if the requests are
  // repeated.
  for (const path of ['queryMembers', 'class/list', 'querySubgroupSchema', 'querySubgroupGroup'])
    await school.fail(path, { drop: true, times: 1 });
  dispatch(HomeActions.setCourse(await teaches('高等数学')));
  dispatch(HomeActions.initCourseData({ group_id: 'math' }));
  // One action has to fill members, classes and resources; the wait ends when the three lists have
  // entries at the same time.
  await waitUntil(
    ({ home }) => home.courseMembers.length && home.courseClassList.length && home.courseResources.length,
  );
  await waitUntil(({ home }) => home.subgroupList.length);
});
