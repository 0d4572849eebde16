import type { ResourceNode, Task, UnDealTasks } from '#/domain/records';
import { action } from '../action';

/** A task as the setting screens send it: its course and the settings. */
export type TaskSettings = Partial<Task> & { group_id: string; [setting: string]: unknown };

/** Tasks. */
export const taskActions = {
  getUnDealTasks: action('GET_UN_DEAL_TASKS'),
  setUnDealTasks: action<UnDealTasks>('SET_UN_DEAL_TASKS'),
  finishTask: action<{ group_id: string; node_id: string; task_id: string; isSub?: boolean }>(
    'GROUP_PUT_NODE_STUDY_FINISHED',
  ),
  getTaskNotices: action<{ group_id: string }>('GROUP_GET_TASK_NOTICES'),
  setTaskNotices: action<Task[]>('GROUP_SET_TASK_NOTICES'),
  /** Only `finish` needs updating: lists take the other fields of a task from its resource. */
  updateOneTask: action<{ id: string; isSub?: boolean; data: Pick<Task, 'finish'> }>('GROUP_UPDATE_ONE_TASK'),
  /** `isThere`: the server has it already although no response came, so nothing is sent. */
  publishTasks: action<{
    data: TaskSettings & { isPublished?: boolean };
    inClass?: boolean;
    needBack?: boolean;
    isThere?: boolean;
  }>('GROUP_PUBLISH_RESOURCE_AS_RECORD'),
  updateTasks: action<{ data: TaskSettings }>('GROUP_PUT_PUBLISH_RESOURCE_RECORD'),
  fastEndTask: action<{ group_id: string; node_id: string; task_id: string; task_type: number; is_changed?: boolean }>(
    'GROUP_FAST_END_TASK',
  ),
  updatePublishRecordBasic: action<{ data: TaskSettings }, Task>('GROUP_PUT_PUBLISH_RECORD_BASIC'),
  updatePublishRecordAssign: action<{ data: TaskSettings }, Task>('GROUP_PUT_PUBLISH_RECORD_ASSIGN'),
  updatePublishTime: action<{ data: TaskSettings }>('GROUP_PUT_PUBLISH_TIME'),
  updateMark: action<{ data: TaskSettings }, Task>('GROUP_PUT_PUBLISH_RECORD_MARK'),
  cancelTasks: action<{ group_id: string; activity_node_ids: string }>('GROUP_REVOKE_RESOURCE_TASKS'),
  clearCurrentNode: action('GROUP_CLEAR_COURSE_CURRENT_NODE'),
  recordCurrentNode: action<Partial<ResourceNode>>('GROUP_RECORD_COURSE_CURRENT_NODE'),
};
