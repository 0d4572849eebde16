import { useRef } from 'react';
import { Header, PageContainer } from '#/components';
import type { Tried } from '#/domain/formVersions';
import type { NewNode, ResourceNode } from '#/domain/records';
import { getResourcePath, NodeType, nodeOf } from '#/domain/tree';
import { tellNoMore, withOthers } from '#/flows/withOthers';
import { type Answer, withData } from '#/net/answer';
import { pop } from '#/session/navigation';
import { FolderPicker } from './FolderPicker';

type MoveResourceProps = {
  tree: ResourceNode[];
  item: ResourceNode;
  /** asks the school for the tree */
  look: () => Promise<Answer<ResourceNode[]>>;
  onMove: (node: ResourceNode, folder: string) => Promise<unknown>;
  onCreate: (parent_id: string, node: NewNode) => Promise<unknown>;
};

type Place = { folder?: string };

/** The page on which a resource goes into another folder of its tree. */
export function MoveResource({ tree, item, look, onMove, onCreate }: MoveResourceProps) {
  const tried = useRef<Tried<Place>>([]);
  const node = nodeOf(tree, item.id) ?? item;

  /** Somebody else may have moved it since the page opened. */
  const move = async (folder: string) => {
    let nodes = tree;
    const joined = await withOthers<Place>({
      // Who takes it back to where it lay wants that, too.
      opened: { folder: folder === item.parent_id ? undefined : item.parent_id },
      mine: { folder },
      tried: tried.current,
      look: () =>
        withData(look(), (found) => {
          nodes = found;
          const now = nodeOf(found, item.id);
          return now && { folder: now.parent_id };
        }),
      gone() {
        tellNoMore();
        pop();
      },
      about: (_, place) => ['所在文件夹', getResourcePath(nodes, place.folder)],
    });
    if (joined?.isThere) return pop();
    const now = joined && nodeOf(nodes, item.id);
    if (now) return onMove(now, folder);
  };
  return (
    <PageContainer>
      <Header title="移动资源" />
      <FolderPicker
        tree={tree}
        item={node}
        onPick={move}
        onCreate={(parent_id) => onCreate(parent_id, { type: NodeType.folder, name: '新建文件夹' })}
      />
    </PageContainer>
  );
}
