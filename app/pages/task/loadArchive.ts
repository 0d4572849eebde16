import type { Role } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { loadPeople } from '#/parts/course/MissingPeople';

type Wanted = { group_id: string; task_id: string; subgroup_id?: string; role: Role };

/** Asks how far everybody is with a task, and who they are. */
export async function loadArchive(wanted: Wanted) {
  const [details, people] = await Promise.all([HomeApi.queryTaskDetails(wanted), loadPeople(wanted)]);
  return people && details;
}
