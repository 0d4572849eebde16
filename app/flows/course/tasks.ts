import { HomeActions } from '#/actions';
import type { On } from '#/actions/action';
import type { TaskSettings } from '#/actions/course/tasks';
import { isEmpty } from '#/domain/json';
import { appendDataToTask, FINISHED, TaskType, tasksToFinish, tasksToMark } from '#/domain/tasks';
import { tellOutdated } from '#/feedback/resources';
import { toast_fail, toast_success } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import type { Screen } from '#/session/navigation';
import { dispatch, readState } from '#/session/session';
import { refreshPage } from '#/session/webPage';
import { userRoleSelector } from '#/state/selectors';
import { loads, takeEvery } from '../flow';

const MARKS_NOT_ASSIGNED = 3;

const reloadResources = (group_id: string) => dispatch(HomeActions.getGroupResources({ group_id }));

type Change = { data: TaskSettings };
const changed = () => toast_success('修改成功!');

/** The changes of a published task differ in where they go, and in what they tell the user. */
const change = <P extends Change, Data>(
  on: On<P>,
  send: (settings: TaskSettings) => Promise<Answer<Data>>,
  tell: (answered: Data, screen: Screen) => void = changed,
) =>
  takeEvery(on, {
    ask: ({ data }) => send({ ...data }),
    done: (answered, { data }, screen) => {
      reloadResources(data.group_id);
      tell(answered, screen);
    },
  });

const publish = (task: TaskSettings) => {
  if (task.task_type === TaskType.discussion) return HomeApi.publishDiscussionTask(task);
  return task.task_type === TaskType.watching ? HomeApi.publishWatchTask(task) : HomeApi.publishSurveyTask(task);
};

/** Tells the class of what is playing again, so that everybody there loads the task that has just been published on it. */
function playAgain() {
  const playing = readState(({ im }) => im.playCourseware);
  const { node_id } = playing;
  if (node_id) dispatch(HomeActions.playCourseware({ ...playing, node_id, parent_id: undefined, msg_only: true }));
}

/** Tasks: those of a course, those that wait for the user, and everything a teacher does with one. */
export const taskFlows = () => [
  loads(HomeActions.getTaskNotices, {
    ofCourse: true,
    held: ({ home }) => home.taskNotices,
    ask: ({ group_id }) => HomeApi.queryTaskNotices({ group_id, role: readState(userRoleSelector) }),
    done: ({ student_tasks, teacher_tasks }) =>
      dispatch(
        HomeActions.setTaskNotices([
          ...student_tasks.map((task) => appendDataToTask(task, 'student')),
          ...teacher_tasks.map((task) => appendDataToTask(task, 'teacher')),
        ]),
      ),
  }),

  loads(HomeActions.getUnDealTasks, {
    ask: async () => {
      const marksNothing = readState(({ auth }) => auth.user.isRealStudent);
      // Together, so that a slow school is told of once.
      const [toMark, toFinish] = await Promise.all([
        marksNothing ? undefined : HomeApi.taskUnCheck(),
        HomeApi.taskUnFinish(),
      ]);
      // A list that could not be had stays as it is: it must not look as if nothing were to do.
      const held = readState(({ home }) => home.homeUnDealTasks);
      const unCheck = toMark?.success ? tasksToMark(toMark.data) : held.unCheck;
      const unFinish = toFinish?.success ? tasksToFinish(toFinish.data) : held.unFinish;
      dispatch(HomeActions.setUnDealTasks({ unCheck: marksNothing ? [] : unCheck, unFinish }));
      return marksNothing || toMark?.success ? toFinish : toMark;
    },
  }),

  takeEvery(HomeActions.publishTasks, {
    ask: async ({ data: { isPublished, ...task }, isThere }) => {
      if (isThere) return { success: true, data: task };
      const { id: course_id } = readState(({ home }) => home.liveClass);
      return publish({ ...task, ...(course_id ? { is_course_task: '1', course_id } : { is_course_task: '0' }) });
    },
    done: (published, { data, inClass, needBack = true }, screen) => {
      if (isEmpty(published)) tellOutdated();
      else {
        reloadResources(data.group_id);
        toast_success(data.isPublished ? '修改成功!' : '发布成功!');
        if (inClass && !data.isPublished) playAgain();
      }
      if (needBack) screen.close();
    },
  }),

  change(HomeActions.updatePublishRecordAssign, HomeApi.updatePublishRecordAssign),
  change(HomeActions.updatePublishRecordBasic, HomeApi.updatePublishRecordBasic),
  change(HomeActions.updatePublishTime, HomeApi.updatePublishTime),
  change(HomeActions.updateMark, HomeApi.updateMark, (marks) =>
    marks?.distribute_status === MARKS_NOT_ASSIGNED ? toast_fail('重新分配批阅方案失败') : changed(),
  ),
  change(HomeActions.updateTasks, HomeApi.updatePublishRecord, (_, screen) => {
    changed();
    screen.close();
  }),

  takeEvery(HomeActions.cancelTasks, {
    ask: ({ group_id, activity_node_ids }) => HomeApi.revokePublishRecord({ group_id, activity_node_ids }),
    done: (_, { group_id }, screen) => {
      reloadResources(group_id);
      toast_success('取消发布成功!');
      screen.close();
      refreshPage();
    },
  }),

  takeEvery(HomeActions.fastEndTask, {
    ask: ({ group_id, node_id, task_id, is_changed }) =>
      HomeApi.fastEndTask({ group_id, node_id, task_id, is_changed }),
    done: (_, { group_id, task_type }, screen) => {
      reloadResources(group_id);
      toast_success(
        task_type === TaskType.watching || task_type === TaskType.discussion ? '结束任务成功' : '结束答题成功',
      );
      screen.close();
    },
  }),

  takeEvery(HomeActions.finishTask, {
    ask: ({ group_id, node_id, task_id }) => HomeApi.finishActivity({ group_id, node_id, task_id }),
    done: (_, { task_id, isSub }) =>
      dispatch(HomeActions.updateOneTask({ id: task_id, isSub, data: { finish: FINISHED } })),
  }),
];
