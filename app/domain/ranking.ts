import { number, or, type Read, record, text } from './read';

/** What a student has done in a course. */
export const RankedStudent = record(
  {
    user_id: text,
    /** minutes */
    learn_length: or(number, 0),
    register_count: or(number, 0),
    task_count: or(number, 0),
  },
  { nickname: text },
);
export type RankedStudent = Read<typeof RankedStudent>;
export type Measure = 'learn_length' | 'register_count' | 'task_count';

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
