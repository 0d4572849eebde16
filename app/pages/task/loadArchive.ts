import { HomeActions } from '#/actions';
import type { Role } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { ask, select } from '#/session/session';

type Wanted = { group_id: string; task_id: string; subgroup_id?: string; role: Role };

/** Asks how far everybody is with a task, and for whatever the course's home could not load of its people. */
export async function loadArchive({ group_id, ...wanted }: Wanted) {
  const { courseMembers, courseClassList, subgroupSchemaList } = select(({ home }) => home);
  const missing = [
    courseMembers.length === 0 && HomeActions.getGroupMembers({ group_id }),
    courseClassList.length === 0 && HomeActions.getClassList({ group_id }),
    subgroupSchemaList.length === 0 && HomeActions.querySubGroupSchemaList({ group_id }),
  ].filter((action) => action !== false);
  const [details, ...people] = await Promise.all([
    HomeApi.queryTaskDetails({ group_id, ...wanted }),
    ...missing.map((action) => ask(action)),
  ]);
  return people.every((answer) => answer?.success) ? details : undefined;
}
