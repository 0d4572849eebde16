import type { Role, Task } from '#/domain/records';
import type { SharedAnswers, TaskDetails, TaskFinish } from '#/domain/study';
import { type Fields, service } from '../../endpoint';

const stat = service('statApi');
const inner = service('baseApi_inner');

/** Tasks. */
export const taskApi = {
  taskUnCheck: stat.get<undefined, Task[]>('group/task/un_check'),
  taskUnFinish: stat.get<undefined, Task[]>('group/task/un_finish'),
  homeRecentTask: inner.get('group/taskNotices'),
  finishActivity: inner.post<{ group_id: string; node_id: string; task_id: string }>('resource/finishActivity'),
  queryTaskNotices: stat.get<{ group_id: string; role: Role }, { student_tasks: Task[]; teacher_tasks: Task[] }>(
    'group/task/queryTaskNotices',
  ),
  // These answer nothing when the resource is gone.
  publishDiscussionTask: inner.post<Fields, Task | undefined>('task/publish/discussion'),
  publishSurveyTask: inner.post<Fields, Task | undefined>('task/publish/survey'),
  publishWatchTask: inner.post<Fields, Task | undefined>('task/publish/watch'),
  addPublishRecord: inner.post('resource/addPublishRecord'),
  updatePublishRecord: inner.post<Fields, Task>('resource/updatePublishRecord'),
  revokePublishRecord: inner.post<{ group_id: string; activity_node_ids: string }>('resource/revokePublishRecord'),
  updatePublishRecordBasic: inner.post<Fields, Task>('resource/task/paper/updatePublishRecordBasic'),
  updatePublishTime: inner.post<Fields, Task>('task/start_end_time'),
  updatePublishRecordAssign: inner.post<Fields, Task>('resource/task/paper/updatePublishRecordAssign'),
  updateMark: inner.post<Fields, Task>('resource/task/paper/updateMark'),
  courseSurveyTaskFlow: inner.get('survey/course/task/flow'),
  queryDistributeMarkRecords: inner.get('survey/course/queryDistributeMarkRecords'),
  fastEndTask: inner.post<{ group_id: string; node_id: string; task_id: string; is_changed?: boolean }, Task>(
    'resource/task/end',
  ),
  /** 0 finished, 2 no such task, else not watched to the end */
  checkVodTaskStatus: inner.post<
    { group_id: string; task_id: string; assign_id: string; media_id: string },
    { status: number }
  >('vod/checkTaskStatus'),
  queryTaskDetails: stat.get<{ group_id: string; task_id: string; subgroup_id?: string; role?: Role }, TaskDetails>(
    'group/task/queryTaskDetails',
  ),
  queryStudenFinishInfo: inner.get<{ group_id: string; node_id: string }, TaskFinish>('resource/task/studenFinishInfo'),
  querySharedAnswerRecords: inner.get<{ group_id: string }, SharedAnswers[]>('survey/course/querySharedAnswerRecords'),
  queryMoocTaskDetails: stat.get('group/task/mooc/queryTaskDetails'),
};
