import { HomeActions } from '#/actions';
import type { Clipboard, Course, ResourceNode } from '#/domain/records';
import { getResourceTypeByNode } from '#/domain/resourceKinds';
import { type Entry, mayDeleteResource } from '#/domain/resourceMenu';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval, showMenu } from '#/feedback/dialog';
import { carryOut } from '#/feedback/toast';
import { select } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';

/** What a course, its sub-groups and the disk do alike with what lies in them. */

type Step<Node = ResourceNode> = (node: Node) => void;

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
  judgeRoleHasCourseOperationWeight(select(userRoleSelector)) || !judgeGroupIsEnd(course);

export function mayDelete(node: ResourceNode, course: Partial<Course>) {
  const { auth, home } = select((state) => state);
  const { courseMembers: members } = home;
  return mayDeleteResource(node, { user: auth.user.id, role: select(userRoleSelector), members, course });
}
export function askToDelete(node: ResourceNode, remove: Step) {
  const question = `是否确定删除《${node.name}》？课程内的资源删除后无法找回，发布的任务会被取消，请谨慎操作`;
  confirmRemoval('提示', question, () => remove(node), '是', '否');
}

type Copied = Pick<ResourceNode, 'id'> &
  Partial<Pick<ResourceNode, 'type' | 'mimetype' | 'property' | 'quote_id' | 'group_id'>>;
export const copyFrom =
  (source: Clipboard['source']): Step<Copied> =>
  (node) =>
    carryOut(
      HomeActions.clipboardCopy({
        type: getResourceTypeByNode(node),
        id: node.id,
        quoteId: node.quote_id,
        source,
        groupId: node.group_id,
      }),
    );
