import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import type { Paper } from '#/domain/questions';
import { type ResourceNode, TASK_EVENTS, type TaskDetails } from '#/domain/records';
import { Distribution } from '#/domain/taskSettings';
import { moocDetails } from '#/domain/taskSettingsWire';
import { isPublished } from '#/domain/tasks';
import { NodeType, nodeOf } from '#/domain/tree';
import { toast_info } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { loadSchemas } from '#/parts/subgroup/loadSchemas';
import { currentScreen } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';

/** A published task, gathered from all who know some of it. Question sets have a paper. */
export type Published = { item: ResourceNode; details: TaskDetails; paper?: Paper };
type Wanted = { item: ResourceNode; isMooc: boolean };

/** A colleague may have given the task to somebody who has come since the course opened. Tells whether all are known. */
async function loadNewcomers(group_id: string, { assign_to_type, detail_tasks }: TaskDetails) {
  if (assign_to_type !== Distribution.persons && assign_to_type !== Distribution.groups) return true;
  const { courseMembers, subgroupList } = readState(({ home }) => home);
  const known = new Set(
    assign_to_type === Distribution.persons
      ? courseMembers.map(({ user_id }) => user_id)
      : subgroupList.flatMap(({ data }) => data.map(({ id }) => id)),
  );
  // What has not been loaded yet is on its way.
  if (!known.size || detail_tasks.every(({ assign_to_id }) => known.has(assign_to_id))) return true;
  const load =
    assign_to_type === Distribution.persons
      ? dispatchAsync(HomeActions.getGroupMembers({ group_id }))
      : loadSchemas({ group_id });
  return (await load)?.success === true;
}

/** How a task is published by now; nothing where it is no more. */
export async function queryPublished({ item, isMooc }: Wanted): Promise<Answer<Published | undefined>> {
  const { id, group_id, quote_id: paper_id = '' } = item;
  const hasPaper = item.type === NodeType.questions;
  const detailsOf = ({ task_id = '' }: ResourceNode) => HomeApi.queryTaskDetails({ group_id, task_id });
  const [tree, asked, paper] = await Promise.all([
    HomeApi.queryCourseResources({ group_id }),
    // If it is gone, the resource says so in plainer words.
    isMooc ? undefined : inBackground(() => detailsOf(item)),
    hasPaper ? HomeApi.queryPaper({ paper_id }) : undefined,
  ]);
  if (!tree?.success) return tree;
  const node = nodeOf(tree.data, id);
  if (!node || !isPublished(node)) return { success: true, data: undefined };
  if (hasPaper && !paper?.success) return paper;
  const data = { item: node, details: moocDetails, paper: paper?.success ? paper.data : undefined };
  // There nothing but the paper tells how it was published.
  if (isMooc) return hasPaper && !data.paper?.publish_record ? undefined : { success: true, data };
  // It may have been taken back and published anew.
  const isOther = asked && (!asked.success || node.task_id !== item.task_id);
  const details = isOther ? await detailsOf(node) : asked;
  if (!details?.success) return details;
  if (await loadNewcomers(group_id, details.data)) return { success: true, data: { ...data, details: details.data } };
}

export const tellRevoked = () => toast_info('任务已被撤销');

async function open(wanted: Wanted): Promise<Answer<Published>> {
  const screen = currentScreen();
  const answer = await queryPublished(wanted);
  if (!answer?.success) return answer;
  if (answer.data) return { success: true, data: answer.data };
  // Who has taken it back themselves has left the page by now.
  if (screen.isOnTop()) tellRevoked();
  return { success: false, code: 0, message: '' };
}
/** The same for a page, which hears of what colleagues change. Nothing is asked of a resource without a task. */
export const usePublished = (item: ResourceNode, isMooc: boolean) =>
  useQuery(open, isPublished(item) ? { item, isMooc } : undefined, {
    hears: TASK_EVENTS,
    group_id: item.group_id,
  });
