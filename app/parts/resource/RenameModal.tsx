/*
 * Opens the shared title dialog for a node: the node given to `show` goes along as `data` and
 * comes back with the new name, so nothing here has to remember which one is being renamed.
 */
import { type Ref, useImperativeHandle, useRef } from 'react';
import { UpdateTitleModal, type UpdateTitleModalRef } from '#/components';
import type { ResourceNode } from '#/domain/records';
import type { ApiResponse } from '#/net/response';

type Named = { name?: string };
export type RenameModalRef<Node extends Named = ResourceNode> = { show(node: Node): void };
type RenameModalProps<Node extends Named> = {
  rules: (name: string, before?: string) => boolean;
  /** The dialog stays open until the returned promise succeeds. */
  onRename: (node: Node, name: string) => Promise<ApiResponse> | undefined;
  ref?: Ref<RenameModalRef<Node>>;
};

/** Asks for a new name for a resource or document. */
export function RenameModal<Node extends Named = ResourceNode>({ rules, onRename, ref }: RenameModalProps<Node>) {
  const names = useRef<UpdateTitleModalRef<Node>>(null);
  // Without a dependency list the handle is renewed on each render, so `show` passes on the latest
  // `rules`.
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
  return <UpdateTitleModal ref={names} onChange={(name, node: Node) => onRename(node, name)} />;
}
