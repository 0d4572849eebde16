import { createSelector } from 'reselect';
import { readDate } from '#/domain/dates';
import { withClassNames } from '#/domain/members';
import type { ResourceNode, Role, Task, TeachingClass } from '#/domain/records';
import { REVIEWER, STUDENT, SUPERVISOR } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import type { RootState } from './index';

const selector = createSelector.withTypes<RootState>();

const roleInSpace: Partial<Record<string, Role>> = { supervision: SUPERVISOR, review: REVIEWER };

/** The user's role in the current course; supervisors and reviewers have theirs in every course. */
export const userRoleSelector = selector(
  [({ home }) => home.selectSpace, ({ home }) => home.course],
  ({ type = '' }, { role }) => roleInSpace[type] ?? (role || STUDENT),
);

export const courseIdSelector = ({ home }: RootState) => home.course.id;

/** Whether the live class follows its teacher's screen. The last event is newer than the record. */
export const isSyncedSelector = ({ home, im }: RootState) =>
  im.syncResContent.is_sync_resource ?? home.liveClass.is_sync_resource ?? false;

/** The user's courses: those studied, then those taught. */
export const groupsSelector = selector(
  [({ home }) => home.courseStuList, ({ home }) => home.courseTeachList],
  (studied, taught) => [...studied, ...taught],
);

/** Tasks that can be marked by now, and tasks that can be worked on. */
export const homeStatSelector = selector(
  [({ home }) => home.homeUnDealTasks, (_, now: number) => now],
  ({ unCheck, unFinish }, now) => {
    const wait_check = unCheck.filter(({ end_time = '' }) => readDate(end_time).isBefore(now));
    const wait_finish = unFinish.filter(({ start_time = '' }) => readDate(start_time).isBefore(now));
    return { toRead: wait_check.length, toStudy: wait_finish.length, wait_check, wait_finish };
  },
);

/** Tasks with the fields that lists show from the resource on which they were published. */
const withNodeFields = (tasks: 'taskNotices' | 'subgroupTasks', pick: (node: ResourceNode) => Partial<Task>) =>
  selector([({ home }) => home[tasks], ({ home }) => home.courseResources], (all, tree) =>
    all.map((task) => {
      const node = nodeOf(tree, task.node_id);
      return node ? { ...task, ...pick(node) } : task;
    }),
  );
const listFields = ({ name, type, mimetype }: ResourceNode) => ({ name, type, mimetype });
export const taskListSelector = withNodeFields('taskNotices', (node) => ({
  ...listFields(node),
  quote_id: node.quote_id,
}));
export const subtaskListSelector = withNodeFields('subgroupTasks', listFields);

type MemberPage = { route: { params: { is_all?: boolean; item?: Partial<TeachingClass> } } };
/** The members that a member page shows: everybody, or the students of one class. */
export const classMembersSelector = selector(
  [
    ({ home }) => home.courseMembers,
    ({ home }) => home.courseClassList,
    (_: RootState, { route }: MemberPage) => route.params,
  ],
  (members, classes, { is_all, item }) => {
    const shown = members.filter(({ role, class_id }) => is_all || (role === STUDENT && class_id === item?.class_id));
    return withClassNames(shown, classes);
  },
);
