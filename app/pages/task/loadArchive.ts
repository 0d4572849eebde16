import { EventCode, PEOPLE_EVENTS, type Role, TASK_EVENTS } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { loadPeople } from '#/parts/course/MissingPeople';

type Wanted = { group_id: string; task_id: string; subgroup_id?: string; role: Role };

/** When the archive of a task asks anew. Nobody tells that a single student has finished. */
export const archiveChanges = (group_id: string) => ({
  every: 30_000,
  group_id,
  hears: [...PEOPLE_EVENTS, ...TASK_EVENTS, EventCode.subgroupTaskFinished],
});

/** Asks how far everybody is with a task, and who they are. */
export async function loadArchive(wanted: Wanted) {
  const [details, people] = await Promise.all([HomeApi.queryTaskDetails(wanted), loadPeople(wanted)]);
  return people && details;
}
