import { useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useQuery, useSubmit } from '#/components';
import { readDate } from '#/domain/dates';
import { type Course, type ResourceNode, TASK_EVENTS, type TaskFinish } from '#/domain/records';
import { finishChance, getAutocompleteTaskStatus } from '#/domain/taskState';
import { isPublished } from '#/domain/tasks';
import { nodeOf, rootOf } from '#/domain/tree';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import {
  toast_fail,
  toast_info,
  toast_success,
  toastIfNoResponse,
  toastIfRefused,
  withSpinner,
} from '#/feedback/toast';
import { arranged } from '#/flows/tree';
import { withData } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

type TaskResource = Pick<ResourceNode, 'id' | 'group_id'> & Partial<ResourceNode>;
type Options = {
  isSub?: boolean;
  /** A film or sound: the school looks whether it was watched. Its id may come later. */
  isMedia?: boolean;
  media_id?: string;
  /** Once this course is over, nothing in it is finished any more. */
  course?: Partial<Course>;
};
export type Finishing = ReturnType<typeof useFinishing>;

const DONE = 2;
const isAfter = (time: string | number, end_time: string | undefined) =>
  Boolean(end_time) && readDate(time).isAfter(end_time);

const loadTree = (course: { group_id: string }) => withData(HomeApi.queryCourseResources(course), arranged);

/** The task as it is by now: a screen knows it from when it opened. Nothing is left of one that was taken back. */
function useTask(opened: TaskResource | undefined, isSub = false): TaskResource | undefined {
  const { id, group_id = '' } = opened ?? {};
  const held = useSelector(({ home }: RootState) => home.courseResources);
  const isHeld = rootOf(held)?.group_id === group_id;
  // The course of a reminder is not open, and the store follows none but that.
  const wanted = opened && !isSub && !isHeld ? { group_id } : undefined;
  const { data } = useQuery(loadTree, wanted, { hears: TASK_EVENTS, group_id });
  const tree = isHeld ? held : data;
  if (!tree || isSub) return opened;
  const node = nodeOf(tree, id);
  return node && isPublished(node) ? { ...node, group_id } : undefined;
}

/** Lets a student finish the task on a resource; without a resource there is no such task. */
export function useFinishing(opened: TaskResource | undefined, { isSub, isMedia, media_id, course = {} }: Options) {
  const task = useTask(opened, isSub);
  const { id: node_id = '', group_id = '', task_id = '', end_time, type } = task ?? {};
  const fields = { node_id, group_id };
  const { data: known } = useQuery(HomeApi.queryStudenFinishInfo, task && fields);
  const [done, setDone] = useState<{ task_id: string; isLate: boolean }>();
  // Another task may have been published on the resource since.
  const isDone = done?.task_id === task_id;
  const isFinished = isDone || Boolean(known?.finished);

  const finished = () => setDone({ task_id, isLate: isAfter(Date.now(), end_time) });
  async function finish() {
    const answer = await dispatchAsync(HomeActions.finishTask({ ...fields, task_id, isSub }));
    if (!answer?.success) return;
    finished();
    toast_success('任务已完成');
  }

  /** The school knows the task by what it told of it, which may not have come. */
  async function assignment(): Promise<TaskFinish | undefined> {
    if (known) return known;
    const answer = await toastIfNoResponse(HomeApi.queryStudenFinishInfo(fields));
    return answer?.success ? (answer.data ?? {}) : undefined;
  }
  async function check() {
    const assigned = media_id && (await assignment());
    if (!media_id || !assigned) return;
    const { assign_id } = assigned;
    const answer = await toastIfRefused(HomeApi.checkVodTaskStatus({ media_id, group_id, task_id, assign_id }));
    if (!answer?.success) return;
    const { status } = answer.data;
    if (status === 0) {
      finished();
      dispatch(HomeActions.updateOneTask({ id: task_id, isSub, data: { finish: DONE } }));
    }
    toast_info(getAutocompleteTaskStatus(status, type));
  }

  const { submit } = useSubmit();
  const go = () => submit(() => withSpinner(isMedia ? check : finish));
  const chances = {
    early: () => toast_fail('任务还未开始'),
    open: go,
    late: () =>
      showAlertDialog('提示', '任务已截止。本次任务允许截止后补交，是否补交？', [proceed('确定', go), cancel()]),
    closed: () => toast_fail('任务已经截止，无法完成'),
  };

  return {
    isNeeded: Boolean(task),
    isFinished,
    isLate: isDone ? done.isLate : isAfter(known?.finish_time ?? 0, end_time),
    press: () => {
      if (judgeGroupIsEnd(course)) return;
      if (isFinished && !isMedia) return toast_info('任务已完成');
      chances[finishChance(task ?? {})]();
    },
    /** The student has watched enough: the school is asked without a word. */
    watched: () => {
      if (!task || isFinished || judgeGroupIsEnd(course, false)) return;
      if (['open', 'late'].includes(finishChance(task))) void check();
    },
  };
}
