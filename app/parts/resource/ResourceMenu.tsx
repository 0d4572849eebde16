import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { colors } from '#/assets/theme';
import { UpdateTitleModal, type UpdateTitleModalRef } from '#/components';
import { MOOC } from '#/domain/courses';
import type { Course, ResourceNode, Role } from '#/domain/records';
import { isVisible, mayDeleteResource, otherDownload, type ResourceAction, resourceMenu } from '#/domain/resourceMenu';
import { STUDENT } from '#/domain/roles';
import { cancel, proceed, showAlertDialog, showMenu } from '#/feedback/dialog';
import { toast_info } from '#/feedback/toast';
import { select } from '#/session/session';
import { checkName } from './checkName';
import type { ResourceHandlers } from './courseHandlers';
import { showLearningTime } from './learningTime';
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

/** What can be done with a resource of a list, and what is asked before it is. */
export function ResourceMenu({ tree, course, role, handlers, ref }: ResourceMenuProps) {
  const names = useRef<UpdateTitleModalRef<ResourceNode>>(null);
  const tags = useRef<SetTeachActiveTagModalRef>(null);
  const [coded, setCoded] = useState<ResourceNode>();

  const remove = (node: ResourceNode) => {
    const { auth, home } = select((state) => state);
    if (!mayDeleteResource(node, { user: auth.user.id, role, members: home.courseMembers, course })) {
      const refusal = '无法删除该资源，仅该资源的创建者或课程创建者才有权限删除';
      return showAlertDialog('提示', refusal, [proceed('知道了')]);
    }
    const question = `是否确定删除《${node.name}》？课程内的资源删除后无法找回，发布的任务会被取消，请谨慎操作`;
    showAlertDialog('提示', question, [
      { text: '是', style: { color: colors.RED }, onPress: () => handlers.remove(node) },
      cancel(undefined, '否'),
    ]);
  };

  const steps: Record<ResourceAction, (node: ResourceNode) => void> = {
    showTime(node) {
      const isTold = role === STUDENT || course.course_property === MOOC;
      if (isTold) void showLearningTime(node, role);
      else handlers.showStudy(node);
    },
    setTag: (node) => tags.current?.show(node),
    setTask: handlers.setTask,
    editQuestions: handlers.editQuestions,
    setPublic: (node) => handlers.setPublic(node, !isVisible(tree, node)),
    setDownload: (node) => handlers.setDownload(node, otherDownload(node)),
    rename: (node) =>
      names.current?.show({
        title: '重命名',
        placeholder: '请输入名字',
        name: node.name,
        maxLength: 255,
        rules: checkName,
        data: node,
      }),
    copy: handlers.copy,
    move: handlers.move,
    showCode: setCoded,
    bindKnowledge: () => toast_info('移动端暂未开放关联知识点功能，请去web端查看。'),
    report: handlers.report,
    remove,
  };
  useImperativeHandle(ref, () => ({
    show: (node) =>
      showMenu(
        resourceMenu(tree, node, role).map(({ does, ...entry }) => ({ ...entry, run: () => steps[does](node) })),
      ),
  }));

  return (
    <>
      <UpdateTitleModal ref={names} onChange={(name, node: ResourceNode) => handlers.rename(node, name)} />
      <SetTeachActiveTagModal ref={tags} onChange={(tag, node) => handlers.setTag(node, tag)} />
      {coded && <ResourceQrcodeModal node={coded} onClose={() => setCoded(undefined)} />}
    </>
  );
}
