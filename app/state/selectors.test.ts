/*
 * Tests the selectors against states that the real root reducer builds from dispatched actions, so
 * the reducers are exercised along with them. The selectors covered derive the user's role, the
 * due tasks, the task lists and the members on a page.
 */
import { HomeActions } from '#/actions';
import type { Course, Member, ResourceNode, Space, Task } from '#/domain/records';
import { type RootState, rootReducer } from './index';
import { classMembersSelector, homeStatSelector, taskListSelector, userRoleSelector } from './selectors';

/**
 * Starts from `undefined`, so the first action meets the initial state. With no actions, `reduce`
 * returns `undefined` and the unknown action `start` yields the initial state.
 */
const after = (...actions: { type: string }[]): RootState =>
  actions.reduce<RootState | undefined>(rootReducer, undefined) ?? rootReducer(undefined, { type: 'start' });

// The cases in turn: no role falls back to 1; a teaching space leaves the course's role 3; a
// supervision space overrides that same 3 with 5; a review space gives 8 without a course role.
test.each<[number, Partial<Course>, Space['type'] | undefined]>([
  [1, {}, undefined],
  [3, { role: 3 }, 'teaching'],
  [5, { role: 3 }, 'supervision'],
  [8, {}, 'review'],
])('userRoleSelector gives role %s', (role, course, type) => {
  const state = after(
    HomeActions.setCourse(course as Course),
    ...(type ? [HomeActions.setSelectSpace({ type, title: '' })] : []),
  );
  expect(userRoleSelector(state)).toBe(role);
});

test('homeStatSelector counts the tasks that can be marked or worked on by now', () => {
  const now = Date.parse('2026-03-01T12:00:00');
  const hour = (hours: number) => new Date(now + hours * 3_600_000).toISOString();
  const task = (start: number, end: number) => ({ start_time: hour(start), end_time: hour(end) }) as Task;
  // Times are in hours from now. Only `over` has ended, so it alone can be marked; `running` has
  // started and can be worked on, while `soon` cannot yet.
  const [over, running, soon] = [task(-2, -1), task(-1, 1), task(1, 2)];
  const state = after(HomeActions.setUnDealTasks({ unCheck: [running, over], unFinish: [soon, running] }));
  expect(homeStatSelector(state, now)).toEqual({ toRead: 1, toStudy: 1, wait_check: [over], wait_finish: [running] });
});

test('tasks in lists take name and type from their resource', () => {
  // The parent of `deep` is not in the list, so the lookup must find a node without walking down
  // from the top.
  const node = (id: string, parent_id: string) =>
    ({ id, parent_id, name: `${id} one`, type: 7, quote_id: `of-${id}` }) as ResourceNode;
  // `gone` has no resource and must keep its own name.
  const tasks = ['top', 'deep', 'gone'].map((node_id) => ({ id: `task-${node_id}`, node_id, name: 'task' }) as Task);
  const state = after(
    HomeActions.setTaskNotices(tasks),
    HomeActions.setGroupResources({ method: 'get', data: [node('top', 'root'), node('deep', 'folder')] }),
  );
  expect(taskListSelector(state).map(({ id, name, quote_id }) => [id, name, quote_id])).toEqual([
    ['task-top', 'top one', 'of-top'],
    ['task-deep', 'deep one', 'of-deep'],
    ['task-gone', 'task', undefined],
  ]);
  // The resource's fields are added on reading; the stored tasks remain unchanged.
  expect(state.home.taskNotices).toEqual(tasks);
  // A new root object with the same slices must give the identical array, or lists would render
  // again after unrelated actions.
  expect(taskListSelector({ ...state })).toBe(taskListSelector(state));
});

test('a member page shows everybody, or the students of one class', () => {
  const member = (user_id: string, role: number, class_id?: string) => ({ user_id, role, class_id }) as Member;
  const first = { class_id: 'a', class_name: '一班' };
  const state = after(
    HomeActions.setGroupMembers({
      method: 'get',
      data: [member('teacher', 3, 'a'), member('student', 1, 'a'), member('other', 1, 'b')],
    }),
    HomeActions.setClassList({ method: 'get', data: [first] }),
  );
  const shown = (params: object) =>
    classMembersSelector(state, { route: { params } }).map(({ user_id, class_name }) => [user_id, class_name]);
  // The teacher is in class `a` too, but is left out because a class page shows students only.
  expect(shown({ item: first })).toEqual([['student', '一班']]);
  // Class `b` is not in the class list, so its student gets no class name.
  expect(shown({ is_all: true })).toEqual([
    ['teacher', '一班'],
    ['student', '一班'],
    ['other', undefined],
  ]);
});
