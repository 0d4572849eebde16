import { useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useQuery, useSubmit } from '#/components';
import { readDate } from '#/domain/dates';
import { type Course, type ResourceNode, TASK_EVENTS, type TaskFinish } from '#/domain/records';
import { finishChance, getAutocompleteTaskStatus } from '#/domain/taskState';
import { FINISHED, isPublished, TaskType } from '#/domain/tasks';
import { nodeOf, rootOf } from '#/domain/tree';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, toast_info, toast_success, withSpinner } from '#/feedback/toast';
import { sendUnsentReport } from '#/flows/watchReports';
import { HomeApi } from '#/net/api';
import { getFriendlyMsg, SILENT } from '#/net/errors';
import { schoolNow } from '#/platform/clock';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

type TaskResource = Pick<ResourceNode, 'id' | 'group_id'> & Partial<ResourceNode>;
type Options = {
  isSub?: boolean;
  /** whether there was a task on the resource when it was opened */
  hadTask?: boolean;
  /** For a video or sound: the server checks whether it was watched. `media_id` may be loaded later. */
  isMedia?: boolean;
  media_id?: string;
  /** Once this course has ended, its tasks can't be finished any more. */
  course?: Partial<Course>;
};
export type Finishing = ReturnType<typeof useFinishing>;

const isAfter = (time: string | number, end_time: string | undefined) =>
  Boolean(end_time) && readDate(time).isAfter(end_time);

/** The task on an open resource, which may be published, changed or revoked meanwhile. */
function useTask(opened: TaskResource | undefined, { isSub, hadTask }: Options): TaskResource | undefined {
  const { id, group_id = '' } = opened ?? {};
  const openTree = useSelector(({ home }: RootState) => home.courseResources);
  const isCurrentCourse = rootOf(openTree)?.group_id === group_id;
  // A reminder's course isn't open, and the store has only the resources of the current one.
  const treeQuery = opened && !isSub && !isCurrentCourse ? { group_id } : undefined;
  const { data } = useQuery(HomeApi.queryCourseResources, treeQuery, { staleOn: TASK_EVENTS, group_id });
  const tree = isCurrentCourse ? openTree : data;
  if (!tree || isSub) return hadTask ? opened : undefined;
  const node = nodeOf(tree, id);
  return node && isPublished(node) && node.task_type === TaskType.watching ? { ...node, group_id } : undefined;
}

/** The state of the task on a resource, and what finishes it. Without `opened` there can't be one. */
export function useFinishing(opened: TaskResource | undefined, options: Options) {
  const { isSub, isMedia, media_id, course = {} } = options;
  const task = useTask(opened, options);
  const { id: node_id = '', group_id = '', task_id = '', end_time, type } = task ?? {};
  const fields = { node_id, group_id };
  const { data: details } = useQuery(HomeApi.queryStudenFinishInfo, task && fields);
  const [finishedTask, setFinishedTask] = useState<{ task_id: string; isLate: boolean }>();
  // Another task may have been published on the resource meanwhile.
  const isDone = finishedTask?.task_id === task_id;
  const isFinished = isDone || Boolean(details?.finished);

  const markFinished = () => setFinishedTask({ task_id, isLate: isAfter(schoolNow(), end_time) });
  async function finish() {
    const answer = await dispatchAsync(HomeActions.finishTask({ ...fields, task_id, isSub }));
    if (!answer?.success) return;
    markFinished();
    toast_success('任务已完成');
  }

  /** The details by which the server identifies the task; loads them if that has failed before. */
  async function loadDetails(): Promise<TaskFinish | undefined> {
    if (details) return details;
    const answer = await HomeApi.queryStudenFinishInfo(fields);
    return answer?.success ? (answer.data ?? {}) : undefined;
  }
  async function checkWatched() {
    if (!media_id) return;
    // The report of the last seconds may have been lost.
    if (!(await sendUnsentReport(media_id))) return;
    const taskDetails = await loadDetails();
    if (!taskDetails) return;
    const { assign_id } = taskDetails;
    const answer = await HomeApi.checkVodTaskStatus({ media_id, group_id, task_id, assign_id });
    if (answer && !answer.success && getFriendlyMsg(answer.code) === SILENT) toast_fail(answer.message);
    if (!answer?.success) return;
    const { status } = answer.data;
    if (status === 0) {
      markFinished();
      dispatch(HomeActions.updateOneTask({ id: task_id, isSub, data: { finish: FINISHED } }));
    }
    toast_info(getAutocompleteTaskStatus(status, type));
  }

  const { submit } = useSubmit();
  const submitTask = () => submit(() => withSpinner(isMedia ? checkWatched : finish));
  const actions = {
    early: () => toast_fail('任务还未开始'),
    open: submitTask,
    late: () =>
      showAlertDialog('提示', '任务已截止。本次任务允许截止后补交，是否补交？', [
        confirmButton('确定', submitTask),
        cancelButton(),
      ]),
    closed: () => toast_fail('任务已经截止，无法完成'),
  };

  return {
    isNeeded: Boolean(task),
    isFinished,
    isLate: isDone ? finishedTask.isLate : isAfter(details?.finish_time ?? 0, end_time),
    press: () => {
      if (judgeGroupIsEnd(course)) return;
      if (isFinished && !isMedia) return toast_info('任务已完成');
      actions[finishChance(task ?? {}, schoolNow())]();
    },
    /** To be called once the student has watched enough: finishes the task without asking. */
    onWatched: () => {
      if (!task || isFinished || judgeGroupIsEnd(course, false)) return;
      if (['open', 'late'].includes(finishChance(task, schoolNow()))) void checkWatched();
    },
  };
}
