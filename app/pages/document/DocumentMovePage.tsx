import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { FailedView, Header, PageContainer } from '#/components';
import { getMoveTypeName, type MoveType, withoutTrashed } from '#/domain/documents';
import { nodeOf, rootOf, type TreeNode } from '#/domain/tree';
import { FolderPicker } from '#/parts/resource/FolderPicker';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

const { moveDocumentTo, trashDocumentTo, copyDocumentTo } = HomeActions;
/** Each closes the page once the school has agreed. */
const ways: Record<MoveType, (node: TreeNode, parent_id: string) => Promise<unknown>> = {
  move: ({ id: node_id, parent_id: from_parent_id = '' }, parent_id) =>
    dispatchAsync(moveDocumentTo({ node_id, parent_id, from_parent_id })),
  resume: ({ id }, parent_id) => dispatchAsync(trashDocumentTo({ node_ids: [id], parent_id })),
  save: ({ id: node_id }, parent_id) => dispatchAsync(copyDocumentTo({ node_id, parent_id })),
};

/** Chooses the folder into which a document goes, comes back or is copied. */
export default function DocumentMovePage({ route }: NativeStackScreenProps<Routes, 'documentMove'>) {
  const { item, type } = route.params;
  const disk = useSelector(({ home }: RootState) => home.documents);
  // It may have been moved since the page opened, by a request whose answer was lost or elsewhere.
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
          onPick={(folder) => ways[type](node, folder)}
        />
      ) : (
        <FailedView onRetry={() => dispatch(HomeActions.getDocumentList())} />
      )}
    </PageContainer>
  );
}
