/*
 * Shows the menu of one resource and carries out what the user picks. The parent calls `show`
 * through the ref, the entries follow from the tree, the node and the role, and an action either
 * goes to the parent's handlers or opens a dialog. As the given node may be outdated, the dialogs
 * for name and tag start from the one in the shared group tree.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { HomeActions } from '#/actions';
import { MOOC } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { isVisible, type ResourceAction, resourceMenu, toggledDownload } from '#/domain/resourceMenu';
import { STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toastOnlyOnWeb } from '#/feedback/resources';
import { trees } from '#/flows/tree';
import { HomeApi } from '#/net/api';
import { checkName } from './checkName';
import type { ResourceHandlers } from './courseHandlers';
import { showLearningTime } from './learningTime';
import { askToDelete, mayDelete, showNodeMenu } from './nodeActions';
import { RenameModal, type RenameModalRef } from './RenameModal';
import { ResourceQrcodeModal } from './ResourceQrcodeModal';
import { SetTeachActiveTagModal, type SetTeachActiveTagModalRef } from './SetTeachActiveTagModal';

export type ResourceMenuRef = { show(node: ResourceNode): void };
type ResourceMenuProps = {
  tree: ResourceNode[];
  course: Partial<Course>;
  role: Role;
  handlers: ResourceHandlers;
  ref?: Ref<ResourceMenuRef>;
};

/**
 * Falls back to the given node when the tree no longer has it.
 */
const currentNode = (node: ResourceNode) => nodeOf(trees.group.nodes(), node.id) ?? node;
/** Updates the lists with changes by others. */
const updateTree = ({ id, name, tag }: ResourceNode) => trees.group.change({ id, name, tag });
/** No event reports new names, so the current one is loaded while the user looks at the menu. */
async function refreshNode(node: ResourceNode) {
  // Kept to compare by identity after the request: if the tree holds another object by then, the
  // answer is dropped. This relies on changes replacing a node instead of altering it.
  const previous = currentNode(node);
  const answer = await HomeApi.classResourceInfo({ node_id: node.id });
  // Changes made here meanwhile are newer.
  if (answer?.success && currentNode(node) === previous) updateTree(answer.data);
}

/** The menu of a resource, with the dialogs that it opens. */
export function ResourceMenu({ tree, course, role, handlers, ref }: ResourceMenuProps) {
  const names = useRef<RenameModalRef>(null);
  const tags = useRef<SetTeachActiveTagModalRef>(null);
  const [qrCodeNode, setQrCodeNode] = useState<ResourceNode>();

  const remove = (node: ResourceNode) => {
    // This only creates the action; it is handed to `askToDelete` and not dispatched here.
    const load = HomeActions.getGroupResources({ group_id: node.group_id ?? '' });
    if (mayDelete(node, course)) return askToDelete(node, { tree: trees.group, load, remove: handlers.remove });
    showAlertDialog('提示', '无法删除该资源，仅该资源的创建者或课程创建者才有权限删除', [confirmButton('知道了')]);
  };

  // The type demands an entry for each `ResourceAction`, so a new action doesn't compile until it
  // is handled here.
  const actions: Record<ResourceAction, (node: ResourceNode) => void> = {
    showTime(node) {
      // Students get the dialog in every course, other roles only in a MOOC.
      const hasDialog = role === STUDENT || course.course_property === MOOC;
      if (hasDialog) void showLearningTime(node, role);
      else handlers.showStudy(node);
    },
    setTag: (node) => tags.current?.show(currentNode(node)),
    setTask: handlers.setTask,
    editQuestions: handlers.editQuestions,
    // Passes the opposite of what holds now: a visible node is sent with false, a hidden one with
    // true.
    setPublic: (node) => handlers.setPublic(node, !isVisible(tree, node)),
    setDownload: (node) => handlers.setDownload(node, toggledDownload(node)),
    rename: (node) => names.current?.show(currentNode(node)),
    copy: handlers.copy,
    move: handlers.move,
    showCode: setQrCodeNode,
    bindKnowledge: () => toastOnlyOnWeb('关联知识点'),
    report: handlers.report,
    remove,
  };
  useImperativeHandle(ref, () => ({
    show(node) {
      const entries = resourceMenu(tree, node, role);
      // Not awaited, so the menu doesn't wait for the network. If the answer comes before the user
      // picks renaming, the dialog starts with the new name, otherwise with the known one.
      if (entries.some(({ does }) => does === 'rename')) void refreshNode(node);
      showNodeMenu(node, entries, actions);
    },
  }));

  return (
    <>
      <RenameModal ref={names} rules={checkName} onRename={handlers.rename} />
      <SetTeachActiveTagModal ref={tags} onChange={(tag, node) => handlers.setTag(node, tag)} />
      {qrCodeNode && <ResourceQrcodeModal node={qrCodeNode} onClose={() => setQrCodeNode(undefined)} />}
    </>
  );
}
