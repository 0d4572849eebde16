import { type Ref, useImperativeHandle, useRef } from 'react';
import { UpdateTitleModal, type UpdateTitleModalRef } from '#/components';
import type { ResourceNode } from '#/domain/records';

export type RenameModalRef = { show(node: ResourceNode): void };
type RenameModalProps = {
  rules: (name: string) => boolean;
  onRename: (node: ResourceNode, name: string) => void;
  ref?: Ref<RenameModalRef>;
};

/** Asks for another name of a resource. */
export function RenameModal({ rules, onRename, ref }: RenameModalProps) {
  const names = useRef<UpdateTitleModalRef<ResourceNode>>(null);
  useImperativeHandle(ref, () => ({
    show: (node) =>
      names.current?.show({
        title: '重命名',
        placeholder: '请输入名字',
        name: node.name,
        maxLength: 255,
        rules,
        data: node,
      }),
  }));
  return <UpdateTitleModal ref={names} onChange={(name, node: ResourceNode) => onRename(node, name)} />;
}
