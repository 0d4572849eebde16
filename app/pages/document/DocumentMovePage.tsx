import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Header, PageContainer, QueryView } from '#/components';
import { getMoveTypeName, type MoveType, withoutTrashed } from '#/domain/documents';
import { nodeOf, rootOf, type TreeNode } from '#/domain/tree';
import { FolderPicker } from '#/parts/resource/FolderPicker';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { useDocuments } from './useDocuments';

const { moveDocumentTo, trashDocumentTo, copyDocumentTo } = HomeActions;
/** Their flows close the page once the server has accepted the request. */
const requests: Record<MoveType, (node: TreeNode, parent_id: string) => Promise<unknown>> = {
  move: ({ id: node_id, parent_id: from_parent_id = '' }, parent_id) =>
    dispatchAsync(moveDocumentTo({ node_id, parent_id, from_parent_id })),
  resume: ({ id }, parent_id) => dispatchAsync(trashDocumentTo({ node_ids: [id], parent_id })),
  save: ({ id: node_id }, parent_id) => dispatchAsync(copyDocumentTo({ node_id, parent_id })),
};

/** Chooses the folder to which a document is moved, restored or copied. */
export default function DocumentMovePage({ route }: NativeStackScreenProps<Routes, 'documentMove'>) {
  const { item, type } = route.params;
  const disk = useSelector(({ home }: RootState) => home.documents);
  const query = useDocuments();
  // It may have been moved since the page opened, on another device or by a request whose response was lost.
  const node = nodeOf(disk, item.id) ?? item;
  const verb = getMoveTypeName(type);
  return (
    <PageContainer>
      <Header title={`${verb}文档`} />
      {rootOf(disk) ? (
        <FolderPicker
          tree={withoutTrashed(disk)}
          item={node}
          verb={verb}
          onPick={(folder) => requests[type](node, folder)}
        />
      ) : (
        <QueryView {...query} />
      )}
    </PageContainer>
  );
}
