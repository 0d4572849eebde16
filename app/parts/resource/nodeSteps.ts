import { HomeActions } from '#/actions';
import type { Sent } from '#/actions/action';
import type { Clipboard, Course, ResourceNode } from '#/domain/records';
import { getResourceTypeByNode } from '#/domain/resourceKinds';
import { type Entry, mayDeleteResource } from '#/domain/resourceMenu';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { descendantsOf, NodeType } from '#/domain/tree';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval, showMenu } from '#/feedback/dialog';
import { dispatchWithSpinner, toastIfNoResponse, withSpinner } from '#/feedback/toast';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';

/** What a course, its sub-groups and the disk do alike with what lies in them. */

type Step<Node = ResourceNode> = (node: Node) => void;

/** More would make a question too long. */
const MOST_NAMES = 3;

export const showNodeMenu = <Action extends string, Node>(
  node: Node,
  entries: Entry<Action>[],
  steps: Record<Action, Step<Node>>,
) => showMenu(entries.map(({ does, ...entry }) => ({ ...entry, run: () => steps[does](node) })));

/** Refuses what nobody can change any more once the course is over, and tells the user. */
export const unlessEnded =
  (course: Partial<Course>) =>
  <Args extends unknown[]>(change: (...args: Args) => void) =>
  (...args: Args) => {
    if (!judgeGroupIsEnd(course)) change(...args);
  };
/** For what teachers may still do then. */
export const mayStillChange = (course: Partial<Course>) =>
  judgeRoleHasCourseOperationWeight(readState(userRoleSelector)) || !judgeGroupIsEnd(course);

export function mayDelete(node: ResourceNode, course: Partial<Course>) {
  const { auth, home } = readState((state) => state);
  const { courseMembers: members } = home;
  return mayDeleteResource(node, { user: auth.user.id, role: readState(userRoleSelector), members, course });
}

type Deletion = {
  /** where the node lies */
  tree: { nodes: () => ResourceNode[] };
  /** has that tree loaded anew */
  load: Sent<unknown>;
  remove: Step;
};
/**
 * A folder takes along what lies in it. Others may have put something there while the user thought about it: that is asked
 * about too.
 */
export function askToDelete(node: ResourceNode, { tree, load, remove }: Deletion, news = '') {
  const known = new Set(Array.from(descendantsOf(tree.nodes(), node.id), ({ id }) => id));
  const question = `是否确定删除《${node.name}》？${news}课程内的资源删除后无法找回，发布的任务会被取消，请谨慎操作`;
  const removeFolder = async () => {
    if (!(await toastIfNoResponse(dispatchAsync(load)))?.success) return;
    const added = [...descendantsOf(tree.nodes(), node.id)].filter(({ id }) => !known.has(id));
    if (!added.length) return remove(node);
    const names = added.slice(0, MOST_NAMES).map(({ name }) => `《${name}》`);
    const rest = added.length > MOST_NAMES ? `等${added.length}项` : '';
    askToDelete(node, { tree, load, remove }, `其中刚放入了${names.join('')}${rest}，将一并删除。`);
  };
  const go = () => (node.type === NodeType.folder ? void withSpinner(removeFolder) : remove(node));
  confirmRemoval('提示', question, go, '是', '否');
}

type Copied = Pick<ResourceNode, 'id'> &
  Partial<Pick<ResourceNode, 'type' | 'mimetype' | 'property' | 'quote_id' | 'group_id'>>;
export const copyFrom =
  (source: Clipboard['source']): Step<Copied> =>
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
