import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { HomeActions } from '#/actions';
import { MOOC } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { isVisible, otherDownload, type ResourceAction, resourceMenu } from '#/domain/resourceMenu';
import { STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { tellOnlyOnWeb } from '#/feedback/resources';
import { trees } from '#/flows/tree';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { checkName } from './checkName';
import type { ResourceHandlers } from './courseHandlers';
import { showLearningTime } from './learningTime';
import { askToDelete, mayDelete, showNodeMenu } from './nodeSteps';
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

const heldNow = (node: ResourceNode) => nodeOf(trees.group.nodes(), node.id) ?? node;
/** Lists show what others have changed. */
const show = ({ id, name, tag }: ResourceNode) => trees.group.change({ id, name, tag });
/** No event tells of new names: by the time that the user has chosen what to do, this one is there. */
async function follow(node: ResourceNode) {
  const before = heldNow(node);
  const answer = await inBackground(() => HomeApi.classResourceInfo({ node_id: node.id }));
  // What has been changed here meanwhile is newer.
  if (answer?.success && heldNow(node) === before) show(answer.data);
}

/** What can be done with a resource of a list, and what is asked before it is. */
export function ResourceMenu({ tree, course, role, handlers, ref }: ResourceMenuProps) {
  const names = useRef<RenameModalRef>(null);
  const tags = useRef<SetTeachActiveTagModalRef>(null);
  const [coded, setCoded] = useState<ResourceNode>();

  const remove = (node: ResourceNode) => {
    const load = HomeActions.getGroupResources({ group_id: node.group_id ?? '' });
    if (mayDelete(node, course)) return askToDelete(node, { tree: trees.group, load, remove: handlers.remove });
    showAlertDialog('提示', '无法删除该资源，仅该资源的创建者或课程创建者才有权限删除', [proceed('知道了')]);
  };

  const steps: Record<ResourceAction, (node: ResourceNode) => void> = {
    showTime(node) {
      const isTold = role === STUDENT || course.course_property === MOOC;
      if (isTold) void showLearningTime(node, role);
      else handlers.showStudy(node);
    },
    setTag: (node) => tags.current?.show(heldNow(node)),
    setTask: handlers.setTask,
    editQuestions: handlers.editQuestions,
    setPublic: (node) => handlers.setPublic(node, !isVisible(tree, node)),
    setDownload: (node) => handlers.setDownload(node, otherDownload(node)),
    rename: (node) => names.current?.show(heldNow(node)),
    copy: handlers.copy,
    move: handlers.move,
    showCode: setCoded,
    bindKnowledge: () => tellOnlyOnWeb('关联知识点'),
    report: handlers.report,
    remove,
  };
  useImperativeHandle(ref, () => ({
    show(node) {
      const entries = resourceMenu(tree, node, role);
      if (entries.some(({ does }) => does === 'rename')) void follow(node);
      showNodeMenu(node, entries, steps);
    },
  }));

  return (
    <>
      <RenameModal ref={names} rules={checkName} onRename={handlers.rename} />
      <SetTeachActiveTagModal ref={tags} onChange={(tag, node) => handlers.setTag(node, tag)} />
      {coded && <ResourceQrcodeModal node={coded} onClose={() => setCoded(undefined)} />}
    </>
  );
}
