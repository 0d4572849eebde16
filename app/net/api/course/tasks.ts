import { SharedAnswers } from '#/domain/questions';
import { anything, list, listOrEmpty, number, record } from '#/domain/read';
import { MoocTaskDetails, type Role, Task, TaskDetails, TaskFinish } from '#/domain/records';
import { type Fields, service } from '../../endpoint';

const stat = service('statApi');
const inner = service('baseApi_inner');

/** Tasks. */
export const taskApi = {
  taskUnCheck: stat.get<undefined>('group/task/un_check').gives(list(Task)),
  taskUnFinish: stat.get<undefined>('group/task/un_finish').gives(list(Task)),
  homeRecentTask: inner.get('group/taskNotices'),
  finishActivity: inner.post<{ group_id: string; node_id: string; task_id: string }>('resource/finishActivity'),
  queryTaskNotices: stat
    .get<{ group_id: string; role: Role }>('group/task/queryTaskNotices')
    .gives(record({ student_tasks: listOrEmpty(Task), teacher_tasks: listOrEmpty(Task) }, {})),
  // These return no data when the resource was deleted.
  publishDiscussionTask: inner.post<Fields>('task/publish/discussion').mayGive(anything),
  publishSurveyTask: inner.post<Fields>('task/publish/survey').mayGive(anything),
  publishWatchTask: inner.post<Fields>('task/publish/watch').mayGive(anything),
  addPublishRecord: inner.post('resource/addPublishRecord'),
  updatePublishRecord: inner.post<Fields>('resource/updatePublishRecord'),
  revokePublishRecord: inner.post<{ group_id: string; activity_node_ids: string }>('resource/revokePublishRecord'),
  updatePublishRecordBasic: inner.post<Fields>('resource/task/paper/updatePublishRecordBasic'),
  updatePublishTime: inner.post<Fields>('task/start_end_time'),
  updatePublishRecordAssign: inner.post<Fields>('resource/task/paper/updatePublishRecordAssign'),
  updateMark: inner.post<Fields>('resource/task/paper/updateMark').mayGive(record({}, { distribute_status: number })),
  courseSurveyTaskFlow: inner.get('survey/course/task/flow'),
  queryDistributeMarkRecords: inner.get('survey/course/queryDistributeMarkRecords'),
  fastEndTask: inner.post<{ group_id: string; node_id: string; task_id: string; is_changed?: boolean }>(
    'resource/task/end',
  ),
  /** 0 finished, 2 no such task, else not watched to the end */
  checkVodTaskStatus: inner
    .post<{ group_id: string; task_id: string; assign_id?: string; media_id: string }>('vod/checkTaskStatus')
    .gives(record({ status: number }, {})),
  queryTaskDetails: stat
    .get<{ group_id: string; task_id: string; subgroup_id?: string; role?: Role }>('group/task/queryTaskDetails')
    .gives(TaskDetails),
  queryStudenFinishInfo: inner
    .get<{ group_id: string; node_id: string }>('resource/task/studenFinishInfo')
    .mayGive(TaskFinish),
  querySharedAnswerRecords: inner
    .get<{ group_id: string }>('survey/course/querySharedAnswerRecords')
    .gives(listOrEmpty(SharedAnswers)),
  queryMoocTaskDetails: stat
    .get<{ group_id: string; task_id: string }>('group/task/mooc/queryTaskDetails')
    .gives(MoocTaskDetails),
};
