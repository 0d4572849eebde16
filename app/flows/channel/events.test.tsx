/*
 * Plays server events into a running app and checks what the user would notice: open screens,
 * toasts, dialogs, course lists and requests to the server. A test starts the app as a student, in
 * many cases opens a course, and then dispatches events through `hear`. Event handlers are
 * synchronous, so what they change directly is asserted straight after the event, while effects
 * that need the server are awaited with `waitUntil`. Tests that compare request counts let the app
 * become idle before they take the first count, or else requests from starting and opening would
 * be counted too.
 */
import { HomeActions, ImActions } from '#/actions';
import {
  type Course,
  type CourseEvent,
  EventCode,
  type Member,
  type ResourceNode,
  type Subgroup,
} from '#/domain/records';
import { showMenu } from '#/feedback/dialog';
import { getRouter, pop, popToTop, push } from '#/session/navigation';
import { dispatch, readState, session } from '#/session/session';
import type { RootState } from '#/state';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenTimeouts } from '../../../test/timers';

type EventBody = CourseEvent['msgBody'];
const group = { id: 'math', name: '高等数学' };
const teacher = { id: '1001', nickname: '王老师' };
const me = { id: '1004', nickname: '陈小明' };
const subgroup = { id: 'assigned-1', schemas_id: 'assigned', group_id: 'math', name: '第一组' };
/**
 * `operator` and `group` are defaults that `msgBody` overrides, because it is spread last:
 * `hear(code, { operator: me })` is an action of the user in math. The handlers have run when this
 * returns, so state may be read on the next line.
 */
const hear = (msgCode: number, msgBody: EventBody = {}) =>
  dispatch(ImActions.textMessageReceive({ msgCode, msgBody: { operator: teacher, group, ...msgBody } }));

/**
 * Role 1 is a student. Tests that need an assistant pass role 2 to `open`.
 */
const course = { id: 'math', site_id: 'site-math', name: '高等数学', role: 1, start_time: '2026-09-01' } as Course;
const other = { ...course, id: 'physics', name: '大学物理' };
const member = (user_id: string) => ({ user_id, role: 1, ban: -1, class_id: 'math-1' }) as Member;
/** Starts the app as a student of two courses, and waits until no request is in flight. */
async function start() {
  await startAs('13800000011');
  await openApp();
  // The route alone is not enough. `isMe` compares ids with that of the signed-in user and matches
  // nobody while it is missing, so events about the user would be taken for events about somebody
  // else.
  await waitUntil(({ auth }) => getRouter().name === 'Home' && auth.user.id);
  await waitForIdle();
  // Replaces the list that the app has loaded, so that its content and order are known:
  // `courses()` starts as 'math,physics'. It has to follow the idle wait, since a late reply could
  // overwrite it.
  dispatch(HomeActions.setTeamStudentList([course, other]));
}
/** Opens one of them. Its home has loaded everything by then. */
async function open(role = 1) {
  // The role goes into the list entry, while the item pushed below keeps role 1.
  dispatch(HomeActions.setTeamStudentList([{ ...course, role }, other]));
  push('courseDetail', { item: course });
  await waitUntil(({ home }) => home.course.id && home.courseMembers.length);
  await waitForIdle();
  // Two known members, the user and a fellow student, replace the loaded ones once nothing is in
  // flight, so `members()` starts as '1004,1005'.
  dispatch(HomeActions.setGroupMembers({ method: 'get', data: [member('1004'), member('1005')] }));
}
const courses = () => readState(({ home }) => home.courseStuList.map(({ id }) => id).join());
const members = () => readState(({ home }) => home.courseMembers.map(({ user_id }) => user_id).join());
/**
 * Stays '' until a toast has been shown, which is how rows without `says` check that the user is
 * told nothing.
 */
const lastToast = () => readState(({ home }) => home.remindSetting.content);
/**
 * Counts requests since the start of the log, including those made while opening screens, so tests
 * compare it with an earlier count.
 */
const count = async (path: string) => (await school.requests(path)).length;

describe('somebody is removed from a course, or leaves it', () => {
  const OUT = '您已被移出当前课程';
  // The stack that `open` leaves, from the bottom up. Rows without `screens` expect it to be
  // unchanged.
  const IN = 'root,courseDetail';
  test.each([
    {
      who: 'the user, from the current one',
      code: EventCode.memberRemoved,
      content: me,
      left: { lists: 'physics', screens: 'root', says: OUT },
    },
    {
      who: 'the user, from the current one, by the other event',
      code: EventCode.removedFromCourse,
      content: me,
      left: { screens: 'root', says: OUT },
    },
    {
      who: 'the user, from another one',
      code: EventCode.removedFromCourse,
      content: me,
      isOpen: false,
      left: { lists: 'physics', screens: 'root' },
    },
    {
      who: 'the user, on another device',
      code: EventCode.memberLeft,
      content: me,
      operator: me,
      left: { lists: 'physics', screens: 'root', says: '您已退出当前课程' },
    },
    { who: 'a fellow student', code: EventCode.memberRemoved, content: { id: '1005' }, left: { people: '1004' } },
    { who: 'somebody without an id', code: EventCode.memberRemoved, content: {}, left: {} },
    {
      who: 'somebody, by the user',
      code: EventCode.removedFromCourse,
      content: { id: '1005' },
      operator: me,
      left: {},
    },
  ])('$who ($code)', async ({ code, content, operator = teacher, isOpen = true, left }) => {
    await start();
    if (isOpen) await open();
    // The two removal events are ignored if the user is their operator; `memberLeft` has no such
    // check, because leaving on another device must close the course here. `removedFromCourse`
    // keeps an open course in the lists, hence the row that still expects 'math,physics' although
    // the screens have closed.
    hear(code, { content, operator });
    // What a row leaves out of `left` must not change: `left: {}` stands for both courses, both
    // members, the open course and no toast.
    const { lists = 'math,physics', people = '1004,1005', screens = IN, says = '' } = left as Record<string, string>;
    // Compared without waiting, before a reply from the server can alter the lists.
    expect([courses(), openScreenNames(), lastToast()]).toEqual([lists, screens, says]);
    if (screens === IN) expect(members()).toBe(people);
  });

  test('what the user has written in a page of the course can still be copied', async () => {
    await start();
    await open();
    // `exitCourse` reads `written` before it closes the screens, and offers it only if it is more
    // than white space.
    session.webview = { postMessage: jest.fn(), written: '我的想法' };
    hear(EventCode.memberRemoved, { content: me });
    await waitUntil(({ home }) => home.alertDialog.content === `${OUT}。您可以复制写好的内容，保存到别处。`);
  });

  test('an open dialog of the course closes with it', async () => {
    await start();
    await open();
    showMenu([]);
    // Without this wait, the check below would also pass if the dialog had never opened.
    await waitUntil(({ home }) => home.alertDialog.visible);
    hear(EventCode.memberRemoved, { content: me });
    expect(readState(({ home }) => home.alertDialog.visible)).toBe(false);
  });
});

test('a course that the user has joined on another device is counted', async () => {
  await start();
  const before = await count('mySiteCountNum');
  // The counts are reloaded because the operator is the user; the same event from a teacher would
  // not do it. The course is in none of the lists, so its members are not loaded.
  hear(EventCode.memberJoined, { operator: me, group: { id: 'elective', name: '公共选修' } });
  await waitUntil(async () => (await count('mySiteCountNum')) > before);
});

test.each([
  ['a new role', 4, 4],
  ['no role', undefined, 1],
  ['an unknown role', 99, 1],
])('a role event with %s: known roles are set, others change nothing', async (_, new_role, role) => {
  await start();
  await open();
  // `roleChanged` returns early for a missing role and for one that `getMemberRole` doesn't know,
  // such as 99. The course then keeps role 1.
  hear(EventCode.roleChanged, { content: { id: me.id, new_role } });
  const { course, courseMembers, courseStuList } = readState(({ home }) => home);
  // The user's role is kept in three places that must agree: the open course, the entry in its
  // members and the entry in the list of courses.
  expect([course.role, courseMembers[0]?.role, courseStuList[0]?.role]).toEqual([role, role, role]);
  // The fellow student and the other course keep role 1, as changes go by id.
  expect([courseMembers[1]?.role, courseStuList[1]?.role]).toEqual([1, 1]);
});

test.each([
  ['the course', async () => void (await open(2)), 'root,courseDetail'],
  ['a message', async () => {}, 'root'],
])(
  'when the user becomes a student, the screen for adding members closes that was opened from %s',
  async (_, enter, left) => {
    await start();
    await enter();
    // In the second row no course is open, so `item.group_id` is all that ties this screen to
    // math.
    push('courseMemberAdd', { item: { group_id: 'math' }, is_all: true, group: { ...course, role: 2 } });
    // The same change for a fellow student must not close anything on the user's side.
    hear(EventCode.roleChanged, { content: { id: '1005', new_role: 1 } });
    expect(openScreenNames()).toBe(`${left},courseMemberAdd`);
    hear(EventCode.roleChanged, { content: { id: me.id, new_role: 1 } });
    expect([openScreenNames(), lastToast()]).toEqual([left, '您的身份已变更为学生']);
  },
);

test('the class of a new student is loaded from the server', async () => {
  await start();
  await open(3);
  // The class 'left' differs from what the server has. `roleChanged` itself writes just the role
  // and would keep 'left', so 'math-1' can only appear through a reload of the members.
  dispatch(HomeActions.setGroupMembers({ method: 'get', data: [{ ...member('1005'), role: 2, class_id: 'left' }] }));
  hear(EventCode.roleChanged, { content: { id: '1005', new_role: 1 } });
  await waitUntil(({ home }) => home.courseMembers.some((one) => one.user_id === '1005' && one.class_id === 'math-1'));
});

test('a course gets a new end and keeps its start', async () => {
  await start();
  // An empty time means no change: the handler spreads nothing for '', so the start stays
  // 2026-09-01 and only the end is set.
  hear(EventCode.courseTimesChanged, { content: { start_time: '', end_time: '2027-01-31' } });
  expect(readState(({ home }) => home.courseStuList)).toEqual([{ ...course, end_time: '2027-01-31' }, other]);
});

test('events of a course do not reopen it while the screen of another course covers it', async () => {
  await start();
  await open();
  // A second course screen covers the first, so physics is now the current course, with math still
  // below it.
  push('courseDetail', { item: other });
  const isOpen = (id: string) => waitUntil(({ home }) => home.course.id === id);
  await isOpen('physics');
  // `hear` sends this for math. The idle wait after it gives a wrong reload of math the time to
  // show up.
  hear(EventCode.courseTimesChanged, { content: { end_time: '2027-01-31' } });
  await waitForIdle();
  await isOpen('physics');
  push('courseTool', { item: other });
  // Removes the tool screen and physics in one step, which uncovers math. It must become the
  // current course again and load its resources.
  pop(2);
  await isOpen('math');
  await waitUntil(({ home }) => home.courseResources.length);
});

test('a deleted course closes', async () => {
  await start();
  await open();
  // Physics is not the open course, so no screen closes. The event below uses the defaults of
  // `hear`, from which the toast takes the names of the course and the teacher.
  hear(EventCode.courseDeleted, { group: { id: 'physics', name: '大学物理' } });
  expect(openScreenNames()).toBe('root,courseDetail');
  hear(EventCode.courseDeleted);
  await waitForToast('课程《高等数学》已被王老师删除');
  expect(openScreenNames()).toBe('root');
});

describe('lists are reloaded', () => {
  const joined = () => count('group/queryMembers');

  test('once for many events, also after one that fails', async () => {
    await start();
    await open();
    const before = await joined();
    const noise = jest.spyOn(console, 'error').mockImplementation();
    // Without `msgBody`, handlers throw as soon as they destructure it. The error must be logged
    // and must not stop the handling of later events; the mock keeps it out of the test output.
    dispatch(ImActions.textMessageReceive({ msgCode: EventCode.memberJoined } as CourseEvent));
    expect(noise).toHaveBeenCalled();
    for (let event = 0; event < 5; event++) hear(EventCode.memberJoined);
    await waitUntil(async () => (await joined()) > before);
    await waitForIdle();
    // Five events make one request. The wait for idle comes first, so that a second reload would
    // have been counted.
    expect(await joined()).toBe(before + 1);
  });

  test('also for a course that was opened before the lists of courses have loaded', async () => {
    await start();
    await open();
    // With empty lists, `isOwnCourse` can only recognise the course as the current one.
    dispatch(HomeActions.setTeamStudentList([]));
    const before = await Promise.all([joined(), count('queryCourseResources')]);
    hear(EventCode.memberJoined);
    hear(EventCode.taskPublished, { content: { node_id: 'math-quiz', task_type: 2 } });
    await waitUntil(async () => (await joined()) > before[0]);
    await waitUntil(async () => (await count('queryCourseResources')) > before[1]);
  });

  test('not for a course that is not open yet, or has closed since', async () => {
    await start();
    shortenTimeouts(200, 0);
    const before = await joined();
    hear(EventCode.memberJoined);
    await waitForIdle();
    expect(await joined()).toBe(before);
    await open();
    // Opening the course has requested the members itself, so a new count is needed here.
    const opened = await joined();
    hear(EventCode.memberJoined);
    // The course closes directly after the event, so the reload that is still pending has to be
    // dropped.
    popToTop();
    await waitForIdle();
    expect(await joined()).toBe(opened);
  });
});

describe('a revoked task', () => {
  const item = { id: 'math-quiz', name: '课堂测验', type: 7 } as ResourceNode;
  const postMessage = jest.fn();
  async function look(role: number) {
    await start();
    await open(role);
    push('courseQAWeb', { item, isCourse: true, isSub: false, role, isMooc: false });
    await waitUntil(({ home }) => home.courseCurrentNode.id);
    push('problem', { item });
    await waitForIdle();
    // The mock is shared by the tests of this block, so calls from an earlier one must not count.
    postMessage.mockClear();
    session.webview = { postMessage, written: '我的答案' };
  }

  test('closes for students, with all that they opened from it, and they can copy what they have written', async () => {
    await look(1);
    // Another task is revoked first, to show that screens are matched by `node_id`.
    hear(EventCode.taskRevoked, { content: { node_id: 'math-film' } });
    expect(openScreenNames()).toBe('root,courseDetail,courseQAWeb,problem');
    hear(EventCode.taskRevoked, { content: { node_id: 'math-quiz' } });
    await waitForToast('任务已被撤销');
    expect(openScreenNames()).toBe('root,courseDetail');
    // The page is closed for students, so it isn't told to refresh, unlike the page of an
    // assistant below.
    expect(postMessage).not.toHaveBeenCalled();
    await waitUntil(({ home }) => home.alertDialog.content === '任务已被撤销。您可以复制写好的内容，保存到别处。');
  });
  test('also leaves them their words in the live class', async () => {
    await start();
    await open();
    push('courseStudentClass', { item: course, role: 1 });
    await waitUntil(({ home }) => home.liveClass.id === 'class-1');
    await waitForIdle();
    // Here the task is played inside the class and has no screen of its own. The class therefore
    // stays open, and only the written text is offered.
    dispatch(ImActions.setIMPlayCourseware({ node_id: item.id, courseware_type: item.type }));
    session.webview = { postMessage, written: '我的答案' };
    hear(EventCode.taskRevoked, { content: { node_id: item.id } });
    await waitUntil(({ home }) => home.alertDialog.content === '任务已被撤销。您可以复制写好的内容，保存到别处。');
    expect(openScreenNames()).toBe('root,courseDetail,courseStudentClass');
  });
  test('stays for assistants, up to date', async () => {
    await look(2);
    hear(EventCode.taskRevoked, { content: { node_id: 'math-quiz' } });
    expect(JSON.parse(postMessage.mock.lastCall?.[0])).toEqual({ type: 'custom', data: { type: 'refresh', data: {} } });
    expect(openScreenNames()).toBe('root,courseDetail,courseQAWeb,problem');
  });
});

test.each([EventCode.taskPublished, EventCode.taskRevoked, EventCode.taskChanged, EventCode.answersReturned])(
  'event %i of a task reloads the task messages',
  async (code) => {
    await start();
    const before = await count('message/im/task_notice');
    // No course is open and the event has no content; the task messages must be reloaded all the
    // same.
    hear(code);
    await waitUntil(async () => (await count('message/im/task_notice')) > before);
  },
);

test.each([
  { what: 'another task', code: EventCode.taskPublished, content: { task_type: 2 }, looks: 1 },
  { what: 'something to watch', code: EventCode.taskPublished, content: { task_type: 1 }, looks: 0 },
  { what: 'a changed task', code: EventCode.taskChanged, content: { task_type: 1 }, looks: 1 },
  {
    what: 'another task, while the class follows its teacher',
    code: EventCode.taskPublished,
    content: { task_type: 2 },
    sync: true,
  },
  {
    what: 'another task that comes just as the class stops following its teacher',
    code: EventCode.taskPublished,
    content: { task_type: 2 },
    sync: true,
    stops: true,
    looks: 2,
  },
])(
  'the class reloads when its tasks change, unless it follows the teacher: $what',
  async ({ code, content, looks = 0, sync, stops }) => {
    await start();
    // The screen asks for the class by itself, at a time of its own.
    await school.change('liveClasses', 'class-1', { is_sync_resource: sync ?? false });
    await open();
    push('courseStudentClass', { item: course, role: 1 });
    await waitUntil(({ home }) => home.liveClass.id === 'class-1');
    await waitForIdle();
    const before = await count('getOpenCourse');
    // Both events arrive before the server can answer the first. That row expects two requests in
    // total.
    if (stops) hear(EventCode.syncSwitched, { content: { course_id: 'class-1', is_sync_resource: false } });
    hear(code, { content });
    await waitForIdle();
    // Compared exactly and after idle, so a superfluous request fails the test as well. Rows
    // without `looks` expect none.
    expect((await count('getOpenCourse')) - before).toBe(looks);
  },
);

test('a changed task does not close the video that a student is watching in class', async () => {
  await start();
  const film = { node_id: 'math-film', courseware_type: 9, courseware_status: 1 };
  // The server lists the film as played, too, so the class that is reloaded after the event still
  // contains it.
  await school.change('liveClasses', 'class-1', { is_sync_resource: false, played_courseware: [film] });
  await open();
  push('courseStudentClass', { item: course, role: 1 });
  await waitUntil(({ home }) => home.liveClass.id === 'class-1');
  await waitForIdle();
  dispatch(ImActions.setIMPlayCourseware(film));
  hear(EventCode.taskChanged, { content: { task_type: 1 } });
  await waitForIdle();
  expect(readState(({ im }) => im.playCourseware.node_id)).toBe('math-film');
});

describe('a sub-group', () => {
  async function enter() {
    await start();
    await open();
    push('courseGroup', { item: course });
    push('courseGroupDetail', { item: { ...subgroup, subgroup_schemas_id: 'assigned' } });
    push('courseSubFolder', { item: {} as ResourceNode, subgroupInfo: {} as Subgroup });
    // The folder was pushed with empty params, so the current sub-group is set directly.
    dispatch(HomeActions.setCurrentSubGroup({ id: subgroup.id, group_id: 'math' } as Subgroup));
  }
  const FOLDER = 'root,courseDetail,courseGroup,courseGroupDetail,courseSubFolder';

  test.each([
    ['loses the user', EventCode.subgroupLeft, { content: me }, '你已被王老师移出小组第一组 - 来自课程<高等数学>'],
    [
      'is deleted, even by the user',
      EventCode.subgroupDeleted,
      { operator: me },
      '小组第一组已被陈小明删除 - 来自课程<高等数学>',
    ],
  ])('closes when it %s', async (_, code, body, text) => {
    await enter();
    // An event for a different sub-group, 'assigned-2', must leave the whole stack open.
    hear(code, { subgroup: { ...subgroup, id: 'assigned-2' }, ...body });
    expect(openScreenNames()).toBe(FOLDER);
    hear(code, { subgroup, ...body });
    await waitForToast(text);
    // The folder closes along with the sub-group it belongs to, while the list of sub-groups
    // stays.
    expect(openScreenNames()).toBe('root,courseDetail,courseGroup');
  });

  test('stays when another member leaves, and updates its number of members', async () => {
    await enter();
    hear(EventCode.subgroupLeft, { subgroup, content: { id: '1005' } });
    // The members of the sub-group are not in the event, so they have to come from the server.
    await waitUntil(({ home }) => home.subgroupMembers.some(({ id }) => id === subgroup.id));
    expect(openScreenNames()).toBe(FOLDER);
  });

  test('shows that it has finished a task', async () => {
    await enter();
    hear(EventCode.subgroupTaskFinished, { subgroup });
    await waitUntil(({ home }) => home.subgroupTasks.length);
  });
});

test('a student who is put into a sub-group sees its schema at once', async () => {
  await start();
  await open();
  push('courseGroup', { item: course });
  const isShown = ({ home }: RootState) => home.subgroupSchemaList.some(({ id }) => id === 'assigned');
  await waitUntil(isShown);
  await waitForIdle();
  // Removes the schema only locally. The idle wait before it ensures that no late reply brings it
  // back, so the last wait can only succeed through the event.
  dispatch(HomeActions.setSubgroupSchemaList({ method: 'delete', id: 'assigned' }));
  hear(EventCode.subgroupJoined, { subgroup });
  await waitUntil(isShown);
});

test.each([
  [EventCode.invitation, 'im/todo'],
  [EventCode.application, 'im/todo'],
  [50001, 'im/personal'],
  [EventCode.publicationCancelled, 'im/task_notice'],
  [EventCode.announcement, 'im/announcement'],
])('event %i reloads the messages of its kind', async (code, path) => {
  await start();
  const before = await count(path);
  // The default operator matters for the announcement: one made by the user reloads nothing.
  hear(code);
  await waitUntil(async () => (await count(path)) > before);
});
