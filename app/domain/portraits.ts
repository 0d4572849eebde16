import type { RankedStudent } from './ranking';
import type { ResourceNode, Subgroup, TaskDetails } from './records';
import { NodeType } from './tree';
import type { ScoredItem, TeachingFigures } from './verdicts';

/** How much of something is done. The school may not tell the user how much there is. */
export type Progress = { id: string; name: string; done: number; total?: number };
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
export type CourseBoard = { students: RankedStudent[]; resources: Counted[] };
/** How somebody does in a course. Students stand beside the others. */
export type MemberPortrait =
  { student: RankedStudent; average: Average; items: ScoredItem[] } | { teaching: TeachingFigures };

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

type Measures = Pick<RankedStudent, 'learn_length' | 'register_count' | 'task_count'>;
type Average = Measures;
/** What a student does on average; nothing where there are none. */
export function averageOf(students: Measures[]): Average | undefined {
  const of = (measure: keyof Measures) => students.reduce((sum, one) => sum + one[measure], 0) / students.length;
  if (!students.length) return;
  return { learn_length: of('learn_length'), register_count: of('register_count'), task_count: of('task_count') };
}

/** Up to so many hours of learning. */
const SPANS = [
  { name: '还没有学习', hours: 0 },
  { name: '1小时以内', hours: 1 },
  { name: '1至5小时', hours: 5 },
  { name: '5至10小时', hours: 10 },
  { name: '10小时以上', hours: Number.POSITIVE_INFINITY },
];
/** How many students have learned for how long. */
export function countByTime(students: Pick<RankedStudent, 'learn_length'>[]): Counted[] {
  const spans = students.map(({ learn_length }) => SPANS.findIndex(({ hours }) => learn_length <= 60 * hours));
  return SPANS.map(({ name }, index) => ({ name, count: spans.filter((span) => span === index).length }));
}
