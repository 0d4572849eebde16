import { HomeActions } from '#/actions';
import { put, select } from '#/session/session';
import { isOpen } from './events';

const CALM = 200;

/**
 * Asks for a list again once events have been calm for a moment: of several calls only the last one counts, and none
 * once the course has closed.
 */
function soon<Args extends unknown[]>(request: (...args: Args) => { type: string }) {
  let waiting: ReturnType<typeof setTimeout>;
  return (...args: Args) => {
    const course = select(({ home }) => home.currentTeam.id);
    clearTimeout(waiting);
    waiting = setTimeout(() => {
      if (isOpen(course)) put(request(...args));
    }, CALM);
  };
}

export const updateGroupMembers = soon((group_id: string) => HomeActions.getGroupMembers({ group_id }));
export const updateGroupResources = soon((group_id: string) => HomeActions.getGroupResources({ group_id }));
export const updateTaskNotices = soon((group_id: string) => HomeActions.getTaskNotices({ group_id }));
export const updateMembersInSubgroup = soon((subgroup_id: string, group_id: string) =>
  HomeActions.getMembersInSubgroup({ subgroup_id, group_id }),
);
export const updateSubGroupList = soon((schema: string) => HomeActions.querySubGroupList({ schemas_ids: [schema] }));
export const updateSubGroupSchemaList = soon((group_id: string) => HomeActions.querySubGroupSchemaList({ group_id }));
