import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import type { Paper } from '#/domain/questions';
import { type ResourceNode, TASK_EVENTS, type TaskDetails } from '#/domain/records';

import { moocDetails } from '#/domain/taskSettingsWire';
import { Distribution, isPublished } from '#/domain/tasks';
import { NodeType, nodeOf } from '#/domain/tree';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { loadSchemas } from '#/parts/subgroup/loadSchemas';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';

/** A published task, combined from several endpoints. Only question sets have a paper. */
export type Published = { item: ResourceNode; details: TaskDetails; paper?: Paper };
type PublishedQuery = { item: ResourceNode; isMooc: boolean };

/**
 * Reloads the members or groups if the task is assigned to one that was added after the course was opened. Returns false
 * if that fails.
 */
async function loadMissingTargets(group_id: string, { assign_to_type, detail_tasks }: TaskDetails) {
  if (assign_to_type !== Distribution.persons && assign_to_type !== Distribution.groups) return true;
  const { courseMembers, subgroupList } = readState(({ home }) => home);
  const knownIds = new Set(
    assign_to_type === Distribution.persons
      ? courseMembers.map(({ user_id }) => user_id)
      : subgroupList.flatMap(({ data }) => data.map(({ id }) => id)),
  );
  // An empty list is still being loaded.
  if (!knownIds.size || detail_tasks.every(({ assign_to_id }) => knownIds.has(assign_to_id))) return true;
  const load =
    assign_to_type === Distribution.persons
      ? dispatchAsync(HomeActions.getGroupMembers({ group_id }))
      : loadSchemas({ group_id });
  return (await load)?.success === true;
}

/** Loads the current state of a published task; the data is undefined if it was revoked. */
export async function queryPublished({ item, isMooc }: PublishedQuery): Promise<ApiResponse<Published | undefined>> {
  const { id, group_id, quote_id: paper_id = '' } = item;
  const hasPaper = item.type === NodeType.questions;
  const detailsOf = ({ task_id = '' }: ResourceNode) => HomeApi.queryTaskDetails({ group_id, task_id });
  const [tree, firstDetails, paper] = await Promise.all([
    HomeApi.queryCourseResources({ group_id }),
    // In the background, since the resource shows whether the task was revoked, and a toast would only confuse.
    isMooc ? undefined : inBackground(() => detailsOf(item)),
    hasPaper ? HomeApi.queryPaper({ paper_id }) : undefined,
  ]);
  if (!tree?.success) return tree;
  const node = nodeOf(tree.data, id);
  if (!node || !isPublished(node)) return { success: true, data: undefined };
  if (hasPaper && !paper?.success) return paper;
  const data = { item: node, details: moocDetails, paper: paper?.success ? paper.data : undefined };
  // For a MOOC, only the paper has the settings.
  if (isMooc) return hasPaper && !data.paper?.publish_record ? undefined : { success: true, data };
  // It may have been revoked and published again.
  const isRepublished = firstDetails && (!firstDetails.success || node.task_id !== item.task_id);
  const details = isRepublished ? await detailsOf(node) : firstDetails;
  if (!details?.success) return details;
  if (await loadMissingTargets(group_id, details.data))
    return { success: true, data: { ...data, details: details.data } };
}

export const toastRevoked = () => toast_info('任务已被撤销');

async function loadPublished(query: PublishedQuery): Promise<ApiResponse<Published>> {
  const screen = currentScreen();
  const answer = await queryPublished(query);
  if (!answer?.success) return answer;
  if (answer.data) return { success: true, data: answer.data };
  // If the user has revoked it themselves, the page has closed by now.
  if (screen.isOnTop()) {
    toastRevoked();
    screen.close();
  }
  return { success: false, code: 0, message: '' };
}
/** Loads a published task for a page, again after each event of a task. A resource without a task sends no request. */
export const usePublished = (item: ResourceNode, isMooc: boolean) =>
  useQuery(loadPublished, isPublished(item) ? { item, isMooc } : undefined, {
    staleOn: TASK_EVENTS,
    group_id: item.group_id,
  });
