import { readDate } from '#/domain/dates';
import { hasPreview } from '#/domain/files';
import type { ResourceNode, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { goToGroupFileDesc } from '#/flows/openResource';
import { HomeApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

/** These have a task of their own that says when it begins. */
const TELL_THEMSELVES: number[] = [NodeType.questions, NodeType.discussion];

/** A node, or the task on it. */
type Openable = Omit<ResourceNode, 'parent_id'>;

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
  /** what is gone must not go on showing */
  refresh: () => void;
  onOpen?: () => void;
};

/** Asks the school whether a resource still exists; it has told the user by itself when not. */
async function exists({ id, type, name = '', mimetype, quote_id = '' }: Openable, isSub: boolean) {
  if (type === NodeType.teachingDesign) return true;
  const isPreviewed = type === NodeType.file && hasPreview(name, mimetype);
  const ask = isSub ? HomeApi.subgroupResourceInfo : HomeApi.classResourceInfo;
  const answer = await (isPreviewed ? HomeApi.sourceInfo({ quote_id }) : ask({ node_id: id }));
  return answer?.success ?? false;
}

/** Opens a resource that is no folder in its viewer. */
export async function openNode(node: Openable, { role, isSub = false, isMooc, refresh, onOpen }: Opening) {
  if (isToCome(node, role)) return;
  const screen = currentScreen();
  if (!(await exists(node, isSub))) return refresh();
  if (!screen.isOnTop()) return;
  onOpen?.();
  goToGroupFileDesc({ ...node, paper_id: node.quote_id }, role, { isSub, isMooc });
}
