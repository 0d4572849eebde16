import { HomeActions } from '#/actions';
import type { TypedAction } from '#/actions/action';
import type { MenuEntry } from '#/domain/dialog';
import type { Clipboard, Course, ResourceNode } from '#/domain/records';
import { getResourceTypeByNode } from '#/domain/resourceKinds';
import { mayDeleteResource } from '#/domain/resourceMenu';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { descendantsOf, NodeType } from '#/domain/tree';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval, showMenu } from '#/feedback/dialog';
import { dispatchWithSpinner, withSpinner } from '#/feedback/toast';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';

/** Actions on nodes that courses, sub-groups and the user's documents share. */

type NodeHandler<Node = ResourceNode> = (node: Node) => void;

/** More names would make the question too long. */
const MAX_NAMES = 3;

export const showNodeMenu = <Action extends string, Node>(
  node: Node,
  entries: MenuEntry<Action>[],
  handlers: Record<Action, NodeHandler<Node>>,
) => showMenu(entries.map(({ does, ...entry }) => ({ ...entry, run: () => handlers[does](node) })));

/** Wraps a change that isn't possible any more once the course has ended: shows a message instead. */
export const unlessEnded =
  (course: Partial<Course>) =>
  <Args extends unknown[]>(change: (...args: Args) => void) =>
  (...args: Args) => {
    if (!judgeGroupIsEnd(course)) change(...args);
  };
/** For changes that teachers may make even after the course has ended. */
export const mayStillChange = (course: Partial<Course>) =>
  judgeRoleHasCourseOperationWeight(readState(userRoleSelector)) || !judgeGroupIsEnd(course);

export function mayDelete(node: ResourceNode, course: Partial<Course>) {
  const { auth, home } = readState((state) => state);
  const { courseMembers: members } = home;
  return mayDeleteResource(node, { user: auth.user.id, role: readState(userRoleSelector), members, course });
}

type Deletion = {
  /** the tree that contains the node */
  tree: { nodes: () => ResourceNode[] };
  /** the action that reloads this tree */
  load: TypedAction<unknown>;
  remove: NodeHandler;
};
/**
 * Deleting a folder deletes its content. The tree is reloaded first: if others have added something meanwhile, the user
 * is asked again.
 */
export function askToDelete(node: ResourceNode, { tree, load, remove }: Deletion, notice = '') {
  const knownIds = new Set(Array.from(descendantsOf(tree.nodes(), node.id), ({ id }) => id));
  const question = `是否确定删除《${node.name}》？${notice}课程内的资源删除后无法找回，发布的任务会被取消，请谨慎操作`;
  const removeFolder = async () => {
    if (!(await dispatchAsync(load))?.success) return;
    const added = [...descendantsOf(tree.nodes(), node.id)].filter(({ id }) => !knownIds.has(id));
    if (!added.length) return remove(node);
    const names = added.slice(0, MAX_NAMES).map(({ name }) => `《${name}》`);
    const rest = added.length > MAX_NAMES ? `等${added.length}项` : '';
    askToDelete(node, { tree, load, remove }, `其中刚放入了${names.join('')}${rest}，将一并删除。`);
  };
  const deleteNode = () => (node.type === NodeType.folder ? void withSpinner(removeFolder) : remove(node));
  confirmRemoval('提示', question, deleteNode, '是', '否');
}

type Copied = Pick<ResourceNode, 'id'> &
  Partial<Pick<ResourceNode, 'type' | 'mimetype' | 'property' | 'quote_id' | 'group_id'>>;
export const copyFrom =
  (source: Clipboard['source']): NodeHandler<Copied> =>
  (node) =>
    dispatchWithSpinner(
      HomeActions.clipboardCopy({
        type: getResourceTypeByNode(node),
        id: node.id,
        quoteId: node.quote_id,
        source,
        groupId: node.group_id,
      }),
    );
