import { daysFromNow } from './courses';

/** A check-in of an earlier class, with what became of each student: 1 present, 2 absent, 3 late, 5 excused and so on. */
export type PastCheckIn = {
  register_id: string;
  group_id: string;
  class_id: string;
  creator: string;
  start_time: string;
  status: Record<string, number>;
};

const states = [
  [1, 1],
  [1, 3],
  [2, 1],
  [1, 2],
  [3, 5],
];

export const seedAttendance = (): PastCheckIn[] =>
  states.map(([first = 1, second = 1], index) => ({
    register_id: `past-${index + 1}`,
    group_id: 'math',
    class_id: 'math-1',
    creator: '1001',
    start_time: daysFromNow(-7 * (index + 1)),
    status: { 1004: first, 1005: second },
  }));
