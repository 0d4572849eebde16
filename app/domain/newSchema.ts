import type { Course, TeachingClass } from './records';
import { ASSIGNED, FREE, MAX_GROUPS, RANDOM } from './subgroups';

/** The form for a new schema of sub-groups. */
export type NewSchema = {
  title: string;
  type: number;
  /** how many groups, as typed */
  number: string;
  /** the classes whose students are distributed at random */
  classes: TeachingClass[];
  /** a group may have students of several classes */
  crossClass: boolean;
};

/** Whole numbers from 1; anything else counts as 0. */
const parseCount = (typed: string) => (/^\d+$/.test(typed) ? Number(typed) : 0);

/** The average size of a group. */
export function groupSize({ number, classes }: Pick<NewSchema, 'number' | 'classes'>) {
  const count = parseCount(number);
  const people = classes.reduce((sum, { member_count = 0 }) => sum + member_count, 0);
  return count ? Math.round(people / count) : 0;
}

/** What is wrong with the groups. */
export function groupsProblem(schema: NewSchema, students: number) {
  const { type, number } = schema;
  if (type === FREE) return undefined;
  const count = parseCount(number);
  if (!count) return '小组数量不能为空';
  if (count > MAX_GROUPS) return `在同一小组方案下小组数量不能超过${MAX_GROUPS}个`;
  if (count > students) return `分组方案下小组数量不能超过课程成员数（${students}个）`;
  return type === RANDOM && groupSize(schema) < 1 ? '每组人数不能小于1' : undefined;
}

/** The request for a new schema; each type has fields of its own. */
export function schemaFields({ title, type, number, classes, crossClass }: NewSchema, course: Course) {
  const common = { title, type, group_id: course.id, creator_id: course.creator ?? '' };
  if (type === FREE) return common;
  if (type === ASSIGNED) return { ...common, group_counts: number };
  return {
    ...common,
    group_counts: number,
    class_ids: classes.filter(({ member_count }) => member_count).map(({ class_id }) => class_id),
    random_range: crossClass ? 1 : 2,
  };
}
