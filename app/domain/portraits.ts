import type { Subgroup } from './records';
import type { TaskDetails } from './study';

/** How much of something is done. */
export type Progress = { id: string; name: string; done: number; total: number };
/** How the sub-groups of a scheme do. */
export type SchemaPortrait = (Progress & { members: number })[];
/** How one of them does. Minutes are missing where they could not be had. */
export type SubgroupPortrait = { tasks: Progress[]; members: { id: string; name: string; minutes?: number }[] };

/** What a sub-group has handed in of the given tasks, and what it has to. */
export function progressOf(subgroup: string, tasks: Pick<TaskDetails, 'detail_tasks'>[]) {
  const parts = tasks
    .flatMap(({ detail_tasks }) => detail_tasks)
    .filter(({ assign_to_id }) => assign_to_id === subgroup);
  return {
    done: parts.reduce((sum, { finish_count = 0 }) => sum + finish_count, 0),
    total: parts.reduce((sum, { total_count = 0 }) => sum + total_count, 0),
  };
}

export const schemaPortrait = (subgroups: Subgroup[], tasks: Pick<TaskDetails, 'detail_tasks'>[]): SchemaPortrait =>
  subgroups.map(({ id, group_name: name = '', members = [] }) => ({
    id,
    name,
    members: members.length,
    ...progressOf(id, tasks),
  }));
