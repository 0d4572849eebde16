import { EventCode, PEOPLE_EVENTS, type Role, TASK_EVENTS } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { loadMissingPeople } from '#/parts/course/MissingPeople';

type ArchiveQuery = { group_id: string; task_id: string; subgroup_id?: string; role: Role };

/** When the archive of a task reloads. It also polls, since no event reports that a single student has finished. */
export const archiveQueryOptions = (group_id: string) => ({
  pollMs: 30_000,
  group_id,
  staleOn: [...PEOPLE_EVENTS, ...TASK_EVENTS, EventCode.subgroupTaskFinished],
});

/** Loads the progress of a task, and the members of the course. */
export async function loadArchive(query: ArchiveQuery) {
  const [details, people] = await Promise.all([HomeApi.queryTaskDetails(query), loadMissingPeople(query)]);
  return people && details;
}
