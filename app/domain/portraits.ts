import type { ScoredItem, TeachingFigures } from './portraitAdvice';
import type { Measures, StudentTotals } from './ranking';
import type { ResourceNode, Subgroup, TaskDetails } from './records';
import { NodeType } from './tree';

/** Progress of a task or group. `total` is missing if the server doesn't tell it to this user. */
export type Progress = { id: string; name: string; done: number; total?: number };
/** The progress of each sub-group of a schema. */
export type SchemaPortrait = (Progress & { members: number })[];
/** How long a member has studied; `minutes` is missing if it couldn't be loaded. */
export type StudyTime = { id: string; name: string; minutes?: number };
/** The portrait of one sub-group. Students see themselves beside the average, others see every member. */
export type SubgroupPortrait = { tasks: Progress[]; size: number; minutes?: number; members: StudyTime[] };

/** How much of the given tasks a sub-group has handed in. */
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
  unavailable: string[],
): SchemaPortrait =>
  subgroups.map(({ id, group_name: name = '', members = [] }) => ({
    id,
    name,
    members: members.length,
    ...(unavailable.includes(id) ? { done: 0 } : progressOf(id, tasks)),
  }));

type KindCount = { name: string; count: number };
/** Totals of a course: its resources by kind, and what its students have done. */
export type CourseBoard = { students: StudentTotals; resources: KindCount[] };
/** The portrait of one member. Students are compared with the average. */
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

/** The number of resources of each kind, most first, without folders. */
export function countKinds(tree: Pick<ResourceNode, 'type'>[]): KindCount[] {
  const names = tree.filter(({ type }) => type !== NodeType.folder).map(({ type = 0 }) => kinds[type] ?? '其他');
  return [...new Set(names)]
    .map((name) => ({ name, count: names.filter((other) => other === name).length }))
    .sort((a, b) => b.count - a.count);
}
