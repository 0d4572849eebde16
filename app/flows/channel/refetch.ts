import { HomeActions, MessageActions } from '#/actions';
import { UNREAD } from '#/domain/messages';
import { dispatch, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { reloadLists } from '../course/courses';
import { debounce } from '../debounce';
import { isOpen } from './events';

type Told = { type: string };

/** Says that something has changed, once events are calm. Each list that is meant waits for itself. */
function soon<Args extends string[]>(change: (...args: Args) => Told | false) {
  const lists = new Map<string, () => void>();
  return (...args: Args) => {
    const name = args.join();
    const tell = debounce(() => {
      const told = change(...args);
      if (told) dispatch(told);
    });
    if (!lists.has(name)) lists.set(name, tell);
    lists.get(name)?.();
  };
}
/** The same for what belongs to a course: nobody needs it once that has closed. */
const soonInCourse = (change: (group_id: string, id: string) => Told) =>
  soon((group_id: string, id = '') => isOpen(group_id) && change(group_id, id));

export const updateGroupMembers = soonInCourse((group_id) => HomeActions.getGroupMembers({ group_id }));
export const updateGroupResources = soonInCourse((group_id) => HomeActions.getGroupResources({ group_id }));
const updateCourseTasks = soonInCourse((group_id) => HomeActions.getTaskNotices({ group_id }));
const updateSubgroupTasks = soonInCourse((group_id, subgroup_id) =>
  HomeActions.getSubgroupTasks({ group_id, subgroup_id, loginRole: readState(userRoleSelector) }),
);
/** The tasks of the course, and those of the sub-group that is open. */
export function updateTaskNotices(group_id: string) {
  updateCourseTasks(group_id);
  const { id } = readState(({ home }) => home.currentSubGroup);
  if (id) updateSubgroupTasks(group_id, id);
}
export const updateMembersInSubgroup = soonInCourse((group_id, subgroup_id) =>
  HomeActions.getMembersInSubgroup({ subgroup_id, group_id }),
);
export const updateSubGroupList = soonInCourse((_, schema_id) => HomeActions.querySubGroupList({ schema_id }));
export const updateSubGroupSchemaList = soonInCourse((group_id) => HomeActions.querySubGroupSchemaList({ group_id }));

/** Its teachers and the number of its members. */
export const updateCourse = soon((group_id: string) => HomeActions.getCourse({ group_id }));
export const updateCourseCounts = soon(() => HomeActions.getTeamCountNum());
/** The courses that the user studies and teaches: one may have gone over from one list to the other. */
export const updateCourseLists = soon(() => {
  reloadLists();
  return HomeActions.getTeamCountNum();
});

/** The user's lists show unread messages only where they were asked to. */
const unread = { msg_status: UNREAD };
export const updateTaskMessages = soon(() => MessageActions.getMsgTaskNotices(unread));
export const updateCourseMessages = soon(() => MessageActions.getMsgCourseNotices(unread));
export const updateTodos = soon(() => MessageActions.getMsgTodoNotices(unread));
export const updatePersonalMessages = soon(() => MessageActions.getMsgPersonalNotices(unread));
