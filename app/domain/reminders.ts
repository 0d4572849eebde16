import { t } from '#/i18n/t';
import { type DateLike, readDate } from './dates';
import type { Task } from './records';
import { type TrackingPoint, task_uncheck_point, task_unstudy_point } from './trackingPoints';

const texts = 'home:renderContent.TeachingSpace.sub_page.courseTaskRemind.getSections.sections';

type Waiting = { wait_finish: Task[]; wait_check: Task[] };
export type RemindSection = { key: number; title: string; rows: Task[]; point: TrackingPoint };

/** The user's open tasks in sections: tasks to finish, then tasks to mark. Empty sections are left out. */
export function remindSections({ wait_finish, wait_check }: Waiting, marks: boolean, lastDay?: DateLike) {
  const end = lastDay && readDate(lastDay).endOf('day');
  // Most deadlines are the last moment of a day, so `lastDay` is included.
  const due = (tasks: Task[]) =>
    end ? tasks.filter(({ end_time }) => end_time && !readDate(end_time).isAfter(end)) : tasks;
  const kinds = [
    { title: (count: number) => t(`${texts}.0`, { count }), rows: due(wait_finish), point: task_unstudy_point() },
    {
      title: (count: number) => t(`${texts}.1`, { count }),
      rows: marks ? due(wait_check) : [],
      point: task_uncheck_point(),
    },
  ];
  return kinds
    .filter(({ rows }) => rows.length > 0)
    .map(({ title, rows, point }, key): RemindSection => ({ key, title: title(rows.length), rows, point }));
}
