/*
 * Publishes a resource between two checks: one before the request, and one after it if no answer
 * came. The caller gets the answer to the publishing, or undefined if the resource already had a
 * task or the outcome could not be established.
 */
import { HomeActions } from '#/actions';
import type { TaskSettings } from '#/actions/course/tasks';
import type { ResourceNode } from '#/domain/records';
import type { QuesTaskSettings } from '#/domain/taskSettings';
import type { moocWire, ordinaryWire } from '#/domain/taskSettingsWire';
import { isPublished } from '#/domain/tasks';
import { NodeType } from '#/domain/tree';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { type ApiResponse, isExplicitRefusal, mapData } from '#/net/response';
import { dispatch, dispatchAsync } from '#/session/session';

type NewTask = {
  item: ResourceNode;
  settings: QuesTaskSettings;
  inClass?: boolean;
  wire: typeof ordinaryWire | typeof moocWire;
  /** builds the payload instead of `wire` */
  toPayload?: (item: ResourceNode, settings: QuesTaskSettings) => TaskSettings;
};

/** Publishes a resource, unless it has a task by now: publishing it again may delete what students have done since. */
export async function publishNew({ item, settings, inClass, wire, toPayload }: NewTask): Promise<ApiResponse<unknown>> {
  // toPayload wins over wire, whatever the type of the resource.
  const toData = toPayload ?? (item.type === NodeType.questions ? wire.questions : wire.task);
  const queryIsPublished = () => mapData(HomeApi.classResourceInfo({ node_id: item.id }), isPublished);
  const send = (isThere: boolean) =>
    dispatchAsync(HomeActions.publishTasks({ data: toData(item, settings), inClass, needBack: false, isThere }));

  const before = await queryIsPublished();
  if (before?.success && before.data) {
    dispatch(HomeActions.getGroupResources({ group_id: item.group_id }));
    // The result is undefined rather than a success, since this call has published nothing.
    return void toast_info('该任务已发布，可在“修改发布”中修改');
  }
  // An explicit refusal of the check doesn't stop the publishing, but a missing or unclear answer
  // does.
  if (!before?.success && !isExplicitRefusal(before)) return;
  const answer = await send(false);
  if (answer) return answer;
  // Without an answer, the request may still have arrived. If the task is there now, send(true)
  // completes the publishing; if not, nothing is sent again.
  const after = await inBackground(queryIsPublished);
  return after?.success && after.data ? send(true) : undefined;
}
