import { Header, PageContainer } from '#/components';
import type { NewNode, ResourceNode } from '#/domain/records';
import { NodeType, nodeOf } from '#/domain/tree';
import { FolderPicker } from './FolderPicker';

type MoveResourceProps = {
  tree: ResourceNode[];
  item: ResourceNode;
  onMove: (node: ResourceNode, folder: string) => Promise<unknown>;
  onCreate: (parent_id: string, node: NewNode) => Promise<unknown>;
};

/** The page on which a resource goes into another folder of its tree. */
export function MoveResource({ tree, item, onMove, onCreate }: MoveResourceProps) {
  // Somebody else may have moved it since the page opened.
  const node = nodeOf(tree, item.id) ?? item;
  return (
    <PageContainer>
      <Header title="移动资源" />
      <FolderPicker
        tree={tree}
        item={node}
        onPick={(folder) => onMove(node, folder)}
        onCreate={(parent_id) => onCreate(parent_id, { type: NodeType.folder, name: '新建文件夹' })}
      />
    </PageContainer>
  );
}
