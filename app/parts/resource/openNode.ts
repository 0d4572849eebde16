import { hasPreview } from '#/domain/files';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { withSpinner } from '#/feedback/toast';
import { checkOpenable, goToGroupFileDesc } from '#/flows/openResource';
import { HomeApi } from '#/net/api';
import { isExplicitRefusal } from '#/net/response';
import { currentScreen } from '#/session/navigation';
import { readState } from '#/session/session';

/** A node, or a task on one. */
type Openable = Omit<ResourceNode, 'parent_id'> & { url?: string };

type Opening = {
  role: Role;
  /** it belongs to a sub-group */
  isSub?: boolean;
  isMooc?: boolean;
  /** its course, if that isn't open */
  course?: Course;
  /** reloads the list, if the resource no longer exists */
  refresh: () => void;
  onOpen?: () => void;
};

/**
 * Checks with the server whether the resource may be opened. Returns undefined if the server refuses, which the user
 * has been told. Without a response it opens all the same, and its viewer reports errors.
 */
async function checkAccess(node: Openable, isSub: boolean): Promise<Openable | undefined> {
  const { id: node_id, type, name, mimetype, quote_id } = node;
  if (type === NodeType.teachingDesign) return node;
  if (type === NodeType.file && quote_id && hasPreview(name ?? '', mimetype))
    return isExplicitRefusal(await HomeApi.sourceInfo({ quote_id })) ? undefined : node;
  if (isSub) return isExplicitRefusal(await HomeApi.subgroupResourceInfo({ node_id })) ? undefined : node;
  const answer = await HomeApi.openedResource({ node_id });
  if (isExplicitRefusal(answer)) return;
  // A task may lack the type of its resource.
  if (!answer?.success) return type ? node : undefined;
  return typeof answer.data === 'string' ? { ...node, url: answer.data } : { ...node, type: answer.data?.type ?? type };
}

/** Opens a resource in its viewer. Not for folders. */
export async function openNode(node: Openable, { role, isSub = false, isMooc, course, refresh, onOpen }: Opening) {
  const screen = currentScreen();
  // A sub-group's own resources are no content of the course.
  const contentOf = isSub ? {} : (course ?? readState(({ home }) => home.course));
  if (!(await withSpinner(() => checkOpenable(node, role, contentOf, screen.isOnTop)))) return;
  const resource = await withSpinner(() => checkAccess(node, isSub));
  if (!resource) return refresh();
  if (!screen.isOnTop()) return;
  onOpen?.();
  goToGroupFileDesc({ ...resource, paper_id: resource.quote_id }, role, { isSub, isMooc, course });
}
