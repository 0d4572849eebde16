/*
 * Keeps the filter in state and derives the rows anew on each render, from the tasks, the filter
 * and the current time.
 */
import { useState } from 'react';
import { useNow } from '#/components';
import type { Task } from '#/domain/records';
import { defaultTaskFilter, getFilterTaskList, type TaskFilter } from '#/domain/taskList';

/** Filters and sorts tasks as the user selects. */
export function useTaskFilter(tasks: Task[]) {
  const [filter, setFilter] = useState(defaultTaskFilter);
  const now = useNow();
  // Merges into the latest filter, so successive changes add up.
  const narrow = (change: Partial<TaskFilter>) => setFilter((previous) => ({ ...previous, ...change }));
  return { filter, narrow, now, rows: getFilterTaskList(tasks, filter, now) };
}
