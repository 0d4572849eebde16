import { useEffect, useState } from 'react';
import type { Task } from '#/domain/records';
import { getFilterTaskList, latestTasks, type TaskFilter } from '#/domain/taskList';

const SOON = 10_000;

/** Tasks as the user narrows them. They are looked at again every few moments: a state ends with its time. */
export function useTaskFilter(tasks: Task[]) {
  const [filter, setFilter] = useState(latestTasks);
  const [, look] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => look((times) => times + 1), SOON);
    return () => clearInterval(timer);
  }, []);
  const narrow = (change: Partial<TaskFilter>) => setFilter((before) => ({ ...before, ...change }));
  return { filter, narrow, rows: getFilterTaskList(tasks, filter) };
}
