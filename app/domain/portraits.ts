import type { Measures, StudentTotals } from './ranking';
import type { ResourceNode, Subgroup, TaskDetails } from './records';
import { NodeType } from './tree';
import type { ScoredItem, TeachingFigures } from './verdicts';

/** How much of something is done. The school may not tell the user how much there is. */
export type Progress = { id: string; name: string; done: number; total?: number };
/** How the sub-groups of a scheme do. */
export type SchemaPortrait = (Progress & { members: number })[];
/** How long somebody has learned; minutes are missing where they could not be had. */
export type Learned = { id: string; name: string; minutes?: number };
/** How one of them does. Students see themselves beside the average, others see every member. */
export type SubgroupPortrait = { tasks: Progress[]; size: number; minutes?: number; members: Learned[] };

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

export const schemaPortrait = (
  subgroups: Subgroup[],
  tasks: Pick<TaskDetails, 'detail_tasks'>[],
  untold: string[],
): SchemaPortrait =>
  subgroups.map(({ id, group_name: name = '', members = [] }) => ({
    id,
    name,
    members: members.length,
    ...(untold.includes(id) ? { done: 0 } : progressOf(id, tasks)),
  }));

type Counted = { name: string; count: number };
/** How a course is built, and how much its students do. */
export type CourseBoard = { students: StudentTotals; resources: Counted[] };
/** How somebody does in a course. Students stand beside the others. */
export type MemberPortrait =
  { student: Measures; average: Measures; items: ScoredItem[] } | { teaching: TeachingFigures };

const kinds: Record<number, string> = {
  [NodeType.note]: '笔记',
  [NodeType.mindMap]: '思维导图',
  [NodeType.file]: '文件',
  [NodeType.questions]: '作业/测练',
  [NodeType.discussion]: '讨论',
  [NodeType.video]: '视频',
  [NodeType.audio]: '音频',
  [NodeType.teachingDesign]: '教学设计',
};

/** How many resources there are of each kind, most first. Folders only hold them. */
export function countKinds(tree: Pick<ResourceNode, 'type'>[]): Counted[] {
  const names = tree.filter(({ type }) => type !== NodeType.folder).map(({ type = 0 }) => kinds[type] ?? '其他');
  return [...new Set(names)]
    .map((name) => ({ name, count: names.filter((other) => other === name).length }))
    .sort((a, b) => b.count - a.count);
}
