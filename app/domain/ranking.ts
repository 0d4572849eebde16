import { list, number, or, type Read, record, text } from './read';

const measures = {
  /** minutes */
  learn_length: or(number, 0),
  register_count: or(number, 0),
  task_count: or(number, 0),
};
export type Measure = keyof typeof measures;
export type Measures = Record<Measure, number>;

/** What a student has done in a course. */
export const RankedStudent = record({ user_id: text, ...measures }, { nickname: text });
export type RankedStudent = Read<typeof RankedStudent>;

/** What so many students have done together. Students learn no more of each other than this. */
export const StudentTotals = record(
  { count: number, ...measures },
  {
    /** how many of them have learned for how long */
    learn_spans: list(record({ name: text, count: number }, {})),
    /** the one who was asked for, or who asks */
    student: RankedStudent,
  },
);
export type StudentTotals = Read<typeof StudentTotals>;

/** What one of them does on average; nothing where there are none. */
export const averageOf = ({ count, learn_length, register_count, task_count }: StudentTotals): Measures | undefined =>
  count > 0
    ? { learn_length: learn_length / count, register_count: register_count / count, task_count: task_count / count }
    : undefined;

/** The students by one measure, with their places. Equals share a place. */
export function rankBy(students: RankedStudent[], measure: Measure) {
  const sorted = [...students].sort((a, b) => b[measure] - a[measure]);
  return sorted.map((student) => ({
    id: student.user_id,
    name: student.nickname ?? '',
    value: student[measure],
    place: sorted.findIndex((other) => other[measure] === student[measure]) + 1,
  }));
}
