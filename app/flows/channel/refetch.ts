import { HomeActions, MessageActions } from '#/actions';
import { UNREAD } from '#/domain/messages';
import { dispatch, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { reloadCourseLists } from '../course/courses';
import { debounce } from '../debounce';
import { isCurrentCourse } from './events';

type Refetch = { type: string };

/** Debounces an action that reloads a list, separately for each combination of arguments. */
function debounceRefetch<Args extends string[]>(createAction: (...args: Args) => Refetch | false) {
  const debounced = new Map<string, () => void>();
  return (...args: Args) => {
    const key = args.join();
    const refetch = debounce(() => {
      const action = createAction(...args);
      if (action) dispatch(action);
    });
    if (!debounced.has(key)) debounced.set(key, refetch);
    debounced.get(key)?.();
  };
}
/** The same for data of a course: does nothing if that has been closed. */
const debounceRefetchInCourse = (createAction: (group_id: string, id: string) => Refetch) =>
  debounceRefetch((group_id: string, id = '') => isCurrentCourse(group_id) && createAction(group_id, id));

export const updateGroupMembers = debounceRefetchInCourse((group_id) => HomeActions.getGroupMembers({ group_id }));
export const updateGroupResources = debounceRefetchInCourse((group_id) => HomeActions.getGroupResources({ group_id }));
const updateCourseTasks = debounceRefetchInCourse((group_id) => HomeActions.getTaskNotices({ group_id }));
const updateSubgroupTasks = debounceRefetchInCourse((group_id, subgroup_id) =>
  HomeActions.getSubgroupTasks({ group_id, subgroup_id, loginRole: readState(userRoleSelector) }),
);
/** The tasks of the course, and those of the sub-group that is open. */
export function updateTaskNotices(group_id: string) {
  updateCourseTasks(group_id);
  const { id } = readState(({ home }) => home.currentSubGroup);
  if (id) updateSubgroupTasks(group_id, id);
}
export const updateMembersInSubgroup = debounceRefetchInCourse((group_id, subgroup_id) =>
  HomeActions.getMembersInSubgroup({ subgroup_id, group_id }),
);
export const updateSubGroupList = debounceRefetchInCourse((_, schema_id) =>
  HomeActions.querySubGroupList({ schema_id }),
);
export const updateSubGroupSchemaList = debounceRefetchInCourse((group_id) =>
  HomeActions.querySubGroupSchemaList({ group_id }),
);

/** Its teachers and the number of its members. */
export const updateCourse = debounceRefetch((group_id: string) => HomeActions.getCourse({ group_id }));
export const updateCourseCounts = debounceRefetch(() => HomeActions.getTeamCountNum());
/** Both lists of courses, studied and taught, since a course may move from one to the other. */
export const updateCourseLists = debounceRefetch(() => {
  reloadCourseLists();
  return HomeActions.getTeamCountNum();
});

const unread = { msg_status: UNREAD };
export const updateTaskMessages = debounceRefetch(() => MessageActions.getMsgTaskNotices(unread));
export const updateCourseMessages = debounceRefetch(() => MessageActions.getMsgCourseNotices(unread));
export const updateTodos = debounceRefetch(() => MessageActions.getMsgTodoNotices(unread));
export const updatePersonalMessages = debounceRefetch(() => MessageActions.getMsgPersonalNotices(unread));
