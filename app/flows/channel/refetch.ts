import { HomeActions } from '#/actions';
import type { Sent } from '#/actions/action';
import { insist, select } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { isOpen } from './events';

const CALM = 200;

/**
 * Asks for a list again once events have been calm for a moment: of several calls only the last one counts, and none
 * once the course has closed.
 */
function soon<Args extends unknown[]>(request: (...args: Args) => Sent<unknown, unknown>) {
  let waiting: ReturnType<typeof setTimeout>;
  return (...args: Args) => {
    const course = select(({ home }) => home.course.id);
    clearTimeout(waiting);
    waiting = setTimeout(() => {
      if (isOpen(course)) void insist(request(...args));
    }, CALM);
  };
}

export const updateGroupMembers = soon((group_id: string) => HomeActions.getGroupMembers({ group_id }));
export const updateGroupResources = soon((group_id: string) => HomeActions.getGroupResources({ group_id }));
const updateCourseTasks = soon((group_id: string) => HomeActions.getTaskNotices({ group_id }));
const updateSubgroupTasks = soon((group_id: string, subgroup_id: string) =>
  HomeActions.getSubgroupTasks({ group_id, subgroup_id, loginRole: select(userRoleSelector) }),
);
/** The tasks of the course, and those of the sub-group that is open. */
export function updateTaskNotices(group_id: string) {
  updateCourseTasks(group_id);
  const { id } = select(({ home }) => home.currentSubGroup);
  if (id) updateSubgroupTasks(group_id, id);
}
export const updateMembersInSubgroup = soon((subgroup_id: string, group_id: string) =>
  HomeActions.getMembersInSubgroup({ subgroup_id, group_id }),
);
export const updateSubGroupList = soon((schema: string) => HomeActions.querySubGroupList({ schemas_ids: [schema] }));
export const updateSubGroupSchemaList = soon((group_id: string) => HomeActions.querySubGroupSchemaList({ group_id }));
