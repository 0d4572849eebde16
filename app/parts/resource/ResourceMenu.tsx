import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { HomeActions } from '#/actions';
import { MOOC } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { isVisible, otherDownload, type ResourceAction, resourceMenu, tagOf } from '#/domain/resourceMenu';
import { STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { tellOnlyOnWeb } from '#/feedback/resources';
import { trees } from '#/flows/tree';
import { lookAt } from '#/flows/withOthers';
import { isClearlyRefused } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { quietly } from '#/net/request';
import { select } from '#/session/session';
import type { RootState } from '#/state';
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

const reload = ({ group_id = '' }: ResourceNode) => HomeActions.getGroupResources({ group_id });
const held = ({ home }: RootState, { id }: ResourceNode) => nodeOf(home.courseResources, id);
const heldNow = (node: ResourceNode) => select((state) => held(state, node)) ?? node;
/** Lists show what others have changed. */
const show = ({ id, name, tag }: ResourceNode) => trees.group.change({ id, name, tag });
/** No event tells of new names: by the time that the user has chosen what to do, this one is there. */
async function follow(node: ResourceNode) {
  const before = heldNow(node);
  const answer = await quietly(() => HomeApi.classResourceInfo({ node_id: node.id }));
  // What has been changed here meanwhile is newer.
  if (answer?.success && heldNow(node) === before) show(answer.data);
}
/** What a resource has by now of what others may change. */
const look = (read: (node: ResourceNode) => string | undefined) => async (node: ResourceNode) => {
  const answer = await quietly(() => HomeApi.classResourceInfo({ node_id: node.id }));
  if (answer?.success) {
    show(answer.data);
    return { success: true as const, data: read(answer.data) ?? '' };
  }
  if (!isClearlyRefused(answer)) return;
  // It may be gone, or of a kind that the school doesn't tell of like this. That shows in the list.
  return lookAt(reload(node), (state) => {
    const now = held(state, node);
    return now && (read(now) ?? '');
  })();
};

/** What can be done with a resource of a list, and what is asked before it is. */
export function ResourceMenu({ tree, course, role, handlers, ref }: ResourceMenuProps) {
  const names = useRef<RenameModalRef>(null);
  const tags = useRef<SetTeachActiveTagModalRef>(null);
  const [coded, setCoded] = useState<ResourceNode>();

  const remove = (node: ResourceNode) => {
    const look = lookAt(reload(node), ({ home }) => home.courseResources);
    if (mayDelete(node, course)) return askToDelete(node, { seen: tree, look, remove: handlers.remove });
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
      <RenameModal ref={names} rules={checkName} look={look(({ name }) => name)} onRename={handlers.rename} />
      <SetTeachActiveTagModal ref={tags} look={look(tagOf)} onChange={(tag, node) => handlers.setTag(node, tag)} />
      {coded && <ResourceQrcodeModal node={coded} onClose={() => setCoded(undefined)} />}
    </>
  );
}
