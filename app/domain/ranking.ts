import { list, number, type Read, record, text, withDefault } from './read';

const measures = {
  /** minutes */
  learn_length: withDefault(number, 0),
  register_count: withDefault(number, 0),
  task_count: withDefault(number, 0),
};
export type Measure = keyof typeof measures;
export type Measures = Record<Measure, number>;

/** What a student has done in a course. */
export const RankedStudent = record({ user_id: text, ...measures }, { nickname: text });
export type RankedStudent = Read<typeof RankedStudent>;

/** Totals over `count` students. Students see only these of each other. */
export const StudentTotals = record(
  { count: number, ...measures },
  {
    /** number of students by study time */
    learn_spans: list(record({ name: text, count: number }, {})),
    /** the student who was requested, or the user */
    student: RankedStudent,
  },
);
export type StudentTotals = Read<typeof StudentTotals>;

/** The average per student; undefined if there are none. */
export const averageOf = ({ count, learn_length, register_count, task_count }: StudentTotals): Measures | undefined =>
  count > 0
    ? { learn_length: learn_length / count, register_count: register_count / count, task_count: task_count / count }
    : undefined;

/** Sorts the students by one measure. Equal ones share a rank. */
export function rankBy(students: RankedStudent[], measure: Measure) {
  const sorted = [...students].sort((a, b) => b[measure] - a[measure]);
  return sorted.map((student) => ({
    id: student.user_id,
    name: student.nickname ?? '',
    value: student[measure],
    place: sorted.findIndex((other) => other[measure] === student[measure]) + 1,
  }));
}
