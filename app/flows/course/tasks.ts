/*
 * Loads tasks and to-do lists into the store and sends what teachers and students do with a task
 * to the server. Publishing picks a service by the kind of task and links it to a live class if
 * there is one. Changes to a published task share one helper, which reloads the course's resources
 * and then shows the result. Withdrawing and ending a task reload them too, while finishing one
 * only patches the stored task.
 */
import { HomeActions } from '#/actions';
import type { ActionCreator } from '#/actions/action';
import type { TaskSettings } from '#/actions/course/tasks';
import { isEmpty } from '#/domain/json';
import { appendDataToTask, FINISHED, TaskType, tasksToFinish, tasksToMark } from '#/domain/tasks';
import { toastOutdated } from '#/feedback/resources';
import { toast_fail, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import type { Screen } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { refreshPage } from '#/session/webPage';
import { userRoleSelector } from '#/state/selectors';
import { loads, takeEvery } from '../flow';

/**
 * The server can accept new marking settings and still report this status, in which case the
 * success is shown as a failure.
 */
const MARKS_NOT_ASSIGNED = 3;

const reloadResources = (group_id: string) => dispatch(HomeActions.getGroupResources({ group_id }));

type Change = { data: TaskSettings };
const toastChanged = () => toast_success('修改成功!');

/** A flow that changes a published task. */
const taskChange = <P extends Change, Data>(
  actionCreator: ActionCreator<P>,
  send: (settings: TaskSettings) => Promise<ApiResponse<Data>>,
  showResult: (data: Data, screen: Screen) => void = toastChanged,
) =>
  takeEvery(actionCreator, {
    request: ({ data }) => send({ ...data }),
    onSuccess: (answered, { data }, screen) => {
      // The reload comes first and for each change, so a showResult passed in needs to deal only
      // with toasts and the screen.
      reloadResources(data.group_id);
      showResult(answered, screen);
    },
  });

const publish = (task: TaskSettings) => {
  if (task.task_type === TaskType.discussion) return HomeApi.publishDiscussionTask(task);
  // Surveys are the fallback: a type that is neither discussion nor watching goes there.
  return task.task_type === TaskType.watching ? HomeApi.publishWatchTask(task) : HomeApi.publishSurveyTask(task);
};

/**
 * Announces the playing courseware to the class again, so that its students load the task that was just published on
 * it.
 */
function playAgain() {
  const playing = readState(({ im }) => im.playCourseware);
  const { node_id } = playing;
  // Without a playing node there is nothing to announce. Otherwise the action repeats what is
  // playing, with parent_id cleared and msg_only set.
  if (node_id) dispatch(HomeActions.playCourseware({ ...playing, node_id, parent_id: undefined, msg_only: true }));
}

/** Tasks of courses, the user's to-do lists, and everything that teachers and students do with a task. */
export const taskFlows = () => [
  loads(HomeActions.getTaskNotices, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.taskNotices,
    // The role is read when the request is made, so it has to be in the store by then.
    request: ({ group_id }) => HomeApi.queryTaskNotices({ group_id, role: readState(userRoleSelector) }),
    // The two lists become one, the student's tasks first. Each task is marked with its view,
    // which can't be told from its position afterwards.
    onSuccess: ({ student_tasks, teacher_tasks }) =>
      dispatch(
        HomeActions.setTaskNotices([
          ...student_tasks.map((task) => appendDataToTask(task, 'student')),
          ...teacher_tasks.map((task) => appendDataToTask(task, 'teacher')),
        ]),
      ),
  }),

  loads(HomeActions.getUnDealTasks, {
    request: async () => {
      const isStudent = readState(({ auth }) => auth.user.isRealStudent);
      // In parallel, so that a slow server causes only one toast.
      const [toMark, toFinish] = await Promise.all([
        isStudent ? undefined : HomeApi.taskUnCheck(),
        HomeApi.taskUnFinish(),
      ]);
      // If a list could not be loaded, keep the stored one: an empty list would mean that there is nothing to do.
      const stored = readState(({ home }) => home.homeUnDealTasks);
      // Each list is judged on its own. If only this one is refused, the old unCheck stays while
      // unFinish is still updated.
      const unCheck = toMark?.success ? tasksToMark(toMark.data) : stored.unCheck;
      const unFinish = toFinish?.success ? tasksToFinish(toFinish.data) : stored.unFinish;
      // A student's list to mark is emptied, even if the store still held tasks from before.
      dispatch(HomeActions.setUnDealTasks({ unCheck: isStudent ? [] : unCheck, unFinish }));
      // Only one answer can be returned to the flow. A failed marking list takes precedence, so
      // that its failure isn't hidden by a success of the other. Otherwise the answer for the
      // tasks to finish decides.
      return isStudent || toMark?.success ? toFinish : toMark;
    },
  }),

  takeEvery(HomeActions.publishTasks, {
    request: async ({ data: { isPublished, ...task }, isThere }) => {
      // With isThere nothing is sent: the task itself serves as the answer, and the flow goes on
      // as after a successful request.
      if (isThere) return { success: true, data: task };
      const { id: course_id } = readState(({ home }) => home.liveClass);
      // The server gets the flag as the string '1' or '0', and the course id only along with '1'.
      return publish({ ...task, ...(course_id ? { is_course_task: '1', course_id } : { is_course_task: '0' }) });
    },
    onSuccess: (published, { data, inClass, needBack = true }, screen) => {
      // An accepted request with an empty answer means that nothing was published because the
      // resource is gone. The list isn't reloaded then, but the screen still closes unless
      // needBack is false.
      if (isEmpty(published)) toastOutdated();
      else {
        reloadResources(data.group_id);
        toast_success(data.isPublished ? '修改成功!' : '发布成功!');
        // Only a new task has to be announced to the class, not changed settings of one already
        // published.
        if (inClass && !data.isPublished) playAgain();
      }
      if (needBack) screen.close();
    },
  }),

  taskChange(HomeActions.updatePublishRecordAssign, HomeApi.updatePublishRecordAssign),
  taskChange(HomeActions.updatePublishRecordBasic, HomeApi.updatePublishRecordBasic),
  taskChange(HomeActions.updatePublishTime, HomeApi.updatePublishTime),
  taskChange(HomeActions.updateMark, HomeApi.updateMark, (marks) =>
    marks?.distribute_status === MARKS_NOT_ASSIGNED ? toast_fail('重新分配批阅方案失败') : toastChanged(),
  ),
  taskChange(HomeActions.updateTasks, HomeApi.updatePublishRecord, (_, screen) => {
    // Passing a function of its own replaces the default toast, so it has to be shown here before
    // the screen closes.
    toastChanged();
    screen.close();
  }),

  takeEvery(HomeActions.cancelTasks, {
    request: ({ group_id, activity_node_ids }) => HomeApi.revokePublishRecord({ group_id, activity_node_ids }),
    onSuccess: (_, { group_id }, screen) => {
      reloadResources(group_id);
      toast_success('取消发布成功!');
      screen.close();
      // Tells the web page that shows the resource to load again, as it would otherwise keep
      // showing the withdrawn task.
      refreshPage();
    },
  }),

  takeEvery(HomeActions.fastEndTask, {
    request: ({ group_id, node_id, task_id, is_changed }) =>
      HomeApi.fastEndTask({ group_id, node_id, task_id, is_changed }),
    onSuccess: (_, { group_id, task_type }, screen) => {
      reloadResources(group_id);
      // Watching and discussing are ended as tasks. For the remaining types the toast speaks of
      // answering.
      toast_success(
        task_type === TaskType.watching || task_type === TaskType.discussion ? '结束任务成功' : '结束答题成功',
      );
      screen.close();
    },
  }),

  takeEvery(HomeActions.finishTask, {
    request: ({ group_id, node_id, task_id }) => HomeApi.finishActivity({ group_id, node_id, task_id }),
    // Patches the one stored task instead of loading the list again. The answer isn't used, so
    // finish is set to FINISHED here.
    onSuccess: (_, { task_id, isSub }) =>
      dispatch(HomeActions.updateOneTask({ id: task_id, isSub, data: { finish: FINISHED } })),
  }),
];
