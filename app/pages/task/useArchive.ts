import { useMemo } from 'react';
import { useSelector } from 'react-redux';
import { useQuery } from '#/components';
import { EventCode, PEOPLE_EVENTS, type Role, TASK_EVENTS } from '#/domain/records';
import { buildArchiveRows } from '#/domain/taskArchive';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { loadMissingPeople } from '#/parts/course/MissingPeople';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { toastRevoked } from './settings/publishedTask';

type ArchiveQuery = { group_id: string; task_id: string; subgroup_id?: string; role: Role };

/** When the archive of a task reloads. It also polls, since no event reports that a single student has finished. */
export const archiveQueryOptions = (group_id: string) => ({
  pollMs: 30_000,
  group_id,
  staleOn: [...PEOPLE_EVENTS, ...TASK_EVENTS, EventCode.subgroupTaskFinished],
});

const NO_SUCH_TASK = 60010;

/** Closes the screen if its task has been revoked. */
async function closeIfRevoked<Data>(request: Promise<ApiResponse<Data>>) {
  const screen = currentScreen();
  const answer = await request;
  if (answer?.success === false && answer.code === NO_SUCH_TASK && screen.isOnTop()) {
    toastRevoked();
    screen.close();
  }
  return answer;
}

export const loadMoocArchive = (query: { group_id: string; task_id: string }) =>
  closeIfRevoked(HomeApi.queryMoocTaskDetails(query));

/** Loads the progress of a task, and the members of the course. */
async function loadArchive(query: ArchiveQuery) {
  const details = closeIfRevoked(HomeApi.queryTaskDetails(query));
  return (await loadMissingPeople(query)) && details;
}

/** The progress of a task, with a row for each student or group that has it. */
export function useArchive({ item, subgroup_id }: Routes['courseTaskArchive']) {
  const { group_id = '', task_id = '' } = item;
  const role = useSelector(userRoleSelector);
  const { data: task, ...pager } = useQuery(
    loadArchive,
    { group_id, task_id, subgroup_id, role },
    archiveQueryOptions(group_id),
  );
  const members = useSelector(({ home }: RootState) => home.courseMembers);
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const schemas = useSelector(({ home }: RootState) => home.subgroupSchemaList);
  const subgroups = useSelector(({ home }: RootState) => home.subgroupList);
  const rows = useMemo(
    () => (task ? buildArchiveRows(task, { members, classes, schemas, subgroups }) : []),
    [task, members, classes, schemas, subgroups],
  );
  return { task, rows, members, classes, pager };
}
