import { Header, PageContainer, useCloseWhenDeleted } from '#/components';
import type { NewNode, ResourceNode } from '#/domain/records';
import { NodeType, nodeOf } from '#/domain/tree';
import { FolderPicker } from './FolderPicker';

type MoveResourceProps = {
  tree: ResourceNode[];
  item: ResourceNode;
  onMove: (node: ResourceNode, folder: string) => Promise<unknown>;
  onCreate: (parent_id: string, node: NewNode) => Promise<unknown>;
};

/** The page for moving a resource to another folder. */
export function MoveResource({ tree, item, onMove, onCreate }: MoveResourceProps) {
  const node = nodeOf(tree, item.id);
  // After a browser reload, the page shows before the tree has loaded.
  useCloseWhenDeleted(tree.length > 0 && !node, `《${item.name}》`);
  return (
    <PageContainer>
      <Header title="移动资源" />
      <FolderPicker
        tree={tree}
        item={node ?? item}
        onPick={(folder) => onMove(node ?? item, folder)}
        onCreate={(parent_id) => onCreate(parent_id, { type: NodeType.folder, name: '新建文件夹' })}
      />
    </PageContainer>
  );
}
