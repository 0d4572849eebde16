import { useEffect, useState } from 'react';
import type { Task } from '#/domain/records';
import { defaultTaskFilter, getFilterTaskList, type TaskFilter } from '#/domain/taskList';

const UPDATE_INTERVAL_MS = 10_000;

/** Filters and sorts tasks as the user selects. Updates regularly, since the state of a task changes with time. */
export function useTaskFilter(tasks: Task[]) {
  const [filter, setFilter] = useState(defaultTaskFilter);
  const [, rerender] = useState(0);
  useEffect(() => {
    const timer = setInterval(() => rerender((times) => times + 1), UPDATE_INTERVAL_MS);
    return () => clearInterval(timer);
  }, []);
  const narrow = (change: Partial<TaskFilter>) => setFilter((previous) => ({ ...previous, ...change }));
  return { filter, narrow, rows: getFilterTaskList(tasks, filter) };
}
