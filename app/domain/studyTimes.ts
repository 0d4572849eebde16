/*
 * Describes the records of learning time, and searches and sorts students by them. A sorting is
 * passed around as its position in sortings, which studySortings offers as the value and
 * findStudyTimes uses as the index.
 */
import { type Order, sortedBy } from './order';
import { number, type Read, record, text, time } from './read';

export const LearnedTime = record(
  {},
  {
    duration: number,
    /** of the last visit */
    lasted_created_time: time,
  },
);
export type LearnedTime = Read<typeof LearnedTime>;

export const StudentTime = record(
  { user_id: text },
  { nickname: text, student_number: text, class_name: text, duration: number },
);
export type StudentTime = Read<typeof StudentTime>;

type Sorting = { label: string; field: 'class_name' | 'student_number' | 'duration'; order: Order };
const sortings: Sorting[] = [
  { label: '按班级正序', field: 'class_name', order: 'asc' },
  { label: '按班级倒序', field: 'class_name', order: 'desc' },
  { label: '按学号正序', field: 'student_number', order: 'asc' },
  { label: '按学号倒序', field: 'student_number', order: 'desc' },
  { label: '按学习时长正序', field: 'duration', order: 'asc' },
  { label: '按学习时长倒序', field: 'duration', order: 'desc' },
];
export const studySortings = sortings.map(({ label }, value) => ({ label, value }));
/**
 * Position of the last entry, duration descending; it has to move along when the order of sortings
 * changes.
 */
export const LONGEST_FIRST = 5;

/** Students whose name, class or number holds the text. */
export function findStudyTimes(students: StudentTime[], text: string, sorting: number) {
  // Blank text lifts the filter; otherwise matching is case-sensitive, and absent fields never
  // match.
  const found = text.trim()
    ? students.filter(({ nickname, class_name, student_number }) =>
        [nickname, class_name, student_number].some((known) => known?.includes(text)),
      )
    : students;
  // A position outside the list falls back to the longest first.
  const { field, order } = sortings[sorting] ?? { field: 'duration', order: 'desc' };
  return sortedBy(found, field, order);
}
