import { useState } from 'react';
import { HomeActions } from '#/actions';
import { useAnswer, useSubmit } from '#/components';
import { readDate } from '#/domain/dates';
import type { Course, ResourceNode, TaskFinish } from '#/domain/records';
import { finishChance, getAutocompleteTaskStatus } from '#/domain/taskState';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { needAnswer, toast_fail, toast_info, toast_success, told, whileBusy } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { ask, put } from '#/session/session';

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

/** Lets a student finish the task on a resource; without a resource there is no such task. */
export function useFinishing(item: TaskResource | undefined, { isSub, isMedia, media_id, course = {} }: Options) {
  const { id: node_id = '', group_id = '', task_id = '', end_time, type } = item ?? {};
  const fields = { node_id, group_id };
  const { data: known } = useAnswer(HomeApi.queryStudenFinishInfo, item && fields);
  const [isDone, setDone] = useState(false);
  const [isDoneLate, setDoneLate] = useState(false);
  const isFinished = isDone || Boolean(known?.finished);

  const finished = () => {
    setDone(true);
    setDoneLate(isAfter(Date.now(), end_time));
  };
  async function finish() {
    const answer = await ask(HomeActions.finishTask({ ...fields, task_id, isSub }));
    if (!answer?.success) return;
    finished();
    toast_success('任务已完成');
  }

  /** The school knows the task by what it told of it, which may not have come. */
  async function assignment(): Promise<TaskFinish | undefined> {
    if (known) return known;
    const answer = await needAnswer(HomeApi.queryStudenFinishInfo(fields));
    return answer?.success ? (answer.data ?? {}) : undefined;
  }
  async function check() {
    const assigned = media_id && (await assignment());
    if (!media_id || !assigned) return;
    const { assign_id } = assigned;
    const answer = await told(HomeApi.checkVodTaskStatus({ media_id, group_id, task_id, assign_id }));
    if (!answer?.success) return;
    const { status } = answer.data;
    if (status === 0) {
      finished();
      put(HomeActions.updateOneTask({ id: task_id, isSub, data: { finish: DONE } }));
    }
    toast_info(getAutocompleteTaskStatus(status, type));
  }

  const { submit } = useSubmit();
  const go = () => submit(() => whileBusy(isMedia ? check : finish));
  const chances = {
    early: () => toast_fail('任务还未开始'),
    open: go,
    late: () =>
      showAlertDialog('提示', '任务已截止。本次任务允许截止后补交，是否补交？', [proceed('确定', go), cancel()]),
    closed: () => toast_fail('任务已经截止，无法完成'),
  };

  return {
    isNeeded: Boolean(item),
    isFinished,
    isLate: isDone ? isDoneLate : isAfter(known?.finish_time ?? 0, end_time),
    press: () => {
      if (judgeGroupIsEnd(course)) return;
      if (isFinished && !isMedia) return toast_info('任务已完成');
      chances[finishChance(item ?? {})]();
    },
    /** The student has watched enough: the school is asked without a word. */
    watched: () => {
      if (!item || isFinished || judgeGroupIsEnd(course, false)) return;
      if (['open', 'late'].includes(finishChance(item))) void check();
    },
  };
}
