import { readDate } from '#/domain/dates';
import { hasPreview } from '#/domain/files';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { toastIfNoResponse, withSpinner } from '#/feedback/toast';
import { goToGroupFileDesc } from '#/flows/openResource';
import { isClearlyRefused } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

/** These have a task of their own that says when it begins. */
const TELL_THEMSELVES: number[] = [NodeType.questions, NodeType.discussion];

/** A node, or the task on it. */
type Openable = Omit<ResourceNode, 'parent_id'> & { url?: string };

function isToCome({ start_time, type }: Openable, role: Role) {
  if (!start_time || role !== STUDENT || TELL_THEMSELVES.includes(type ?? 0)) return false;
  const start = readDate(start_time);
  if (!start.isAfter(Date.now())) return false;
  showAlertDialog('任务尚未开始', `任务开始时间：${start.format('YYYY-MM-DD HH:mm:ss')}`, [proceed('确定')]);
  return true;
}

type Opening = {
  role: Role;
  /** it lies in a sub-group */
  isSub?: boolean;
  isMooc?: boolean;
  /** its course, where none is open */
  course?: Course;
  /** what is gone must not go on showing */
  refresh: () => void;
  onOpen?: () => void;
};

/**
 * Asks the school for a resource. Nothing comes of one that it refuses, and the user has been told by then. No answer is no
 * refusal: what can't be had after all, the viewer says itself.
 */
async function find(node: Openable, isSub: boolean): Promise<Openable | undefined> {
  const { id: node_id, type, name, mimetype, quote_id } = node;
  if (type === NodeType.teachingDesign) return node;
  if (type === NodeType.file && quote_id && hasPreview(name ?? '', mimetype))
    return isClearlyRefused(await HomeApi.sourceInfo({ quote_id })) ? undefined : node;
  if (isSub) return isClearlyRefused(await HomeApi.subgroupResourceInfo({ node_id })) ? undefined : node;
  const asked = HomeApi.openedResource({ node_id });
  // A task may not say what kind of resource it is on.
  const answer = await (type ? asked : toastIfNoResponse(asked));
  if (isClearlyRefused(answer)) return;
  if (!answer?.success) return type ? node : undefined;
  return typeof answer.data === 'string' ? { ...node, url: answer.data } : { ...node, type: answer.data?.type ?? type };
}

/** Opens a resource that is no folder in its viewer. */
export async function openNode(node: Openable, { role, isSub = false, isMooc, course, refresh, onOpen }: Opening) {
  if (isToCome(node, role)) return;
  const screen = currentScreen();
  const found = await withSpinner(() => find(node, isSub));
  if (!found) return refresh();
  if (!screen.isOnTop()) return;
  onOpen?.();
  goToGroupFileDesc({ ...found, paper_id: found.quote_id }, role, { isSub, isMooc, course });
}
