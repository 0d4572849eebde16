import { readDate } from '#/domain/dates';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { NodeType } from '#/domain/tree';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { needAnswer, whileBusy } from '#/feedback/toast';
import { goToGroupFileDesc } from '#/flows/openResource';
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

/** Asks the school for a resource. Nothing comes of one that is gone; the user has been told by then, also when there is no answer. */
async function find(node: Openable, isSub: boolean): Promise<Openable | undefined> {
  const { id: node_id, type } = node;
  if (isSub) return (await needAnswer(HomeApi.subgroupResourceInfo({ node_id })))?.success ? node : undefined;
  const answer = await needAnswer(HomeApi.openedResource({ node_id }));
  if (!answer?.success) return;
  // A task may not say what kind of resource it is on.
  return typeof answer.data === 'string' ? { ...node, url: answer.data } : { ...node, type: answer.data?.type ?? type };
}

/** Opens a resource that is no folder in its viewer. */
export async function openNode(node: Openable, { role, isSub = false, isMooc, course, refresh, onOpen }: Opening) {
  if (isToCome(node, role)) return;
  const screen = currentScreen();
  const found = await whileBusy(() => find(node, isSub));
  if (!found) return refresh();
  if (!screen.isOnTop()) return;
  onOpen?.();
  goToGroupFileDesc({ ...found, paper_id: found.quote_id }, role, { isSub, isMooc, course });
}
