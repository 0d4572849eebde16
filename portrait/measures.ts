import { toOneDecimal } from '#/domain/attendance';
import { transTimeHm } from '#/domain/dates';
import type { Measure } from '#/domain/ranking';

/** The figures by which students are ranked and compared. */
export const MEASURES: { measure: Measure; name: string; show: (value: number) => string }[] = [
  { measure: 'learn_length', name: '学习时长', show: (minutes) => transTimeHm(minutes, 'minutes') },
  { measure: 'register_count', name: '签到', show: (count) => `${toOneDecimal(count)}次` },
  { measure: 'task_count', name: '完成任务', show: (count) => `${toOneDecimal(count)}个` },
];
