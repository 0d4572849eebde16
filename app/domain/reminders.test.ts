/*
 * Checks how `remindSections` groups waiting tasks under titles with counts, depending on the
 * marking flag and a chosen day.
 */
import { remindSections } from './reminders';

const task = (id: string, end_time: string) => ({ id, end_time, group_id: 'math', name: '', type: 7 });
/**
 * Ends in the last millisecond of 10 March, so choosing that day at 09:00 must still include it.
 */
const early = task('early', '2026-03-10 23:59:59.999');
const late = task('late', '2026-03-11 08:00');
const both = { wait_finish: [late], wait_check: [early, late] };

test.each([
  ['tasks to finish and to mark', both, true, undefined, ['学习任务1: late', '批阅提醒2: early late']],
  ['nothing to mark for students', both, false, undefined, ['学习任务1: late']],
  ['tasks that end by the chosen day', both, true, '2026-03-10 09:00', ['批阅提醒1: early']],
  ['nothing', { wait_finish: [], wait_check: [] }, true, undefined, []],
])('reminds of %s', (_, waiting, marks, day, expected) => {
  const sections = remindSections(waiting, marks, day);
  expect(sections.map(({ title, rows }) => `${title}: ${rows.map(({ id }) => id).join(' ')}`)).toEqual(expected);
  // Keys count from 0 without gaps: a marking section that stands alone gets 0.
  expect(sections.map(({ key }) => key)).toEqual(expected.map((_, key) => key));
});
