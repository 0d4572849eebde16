/*
 * Shows one folder, with its id from the route and its current record from the store.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { Header, PageContainer } from '#/components';
import { nodeOf } from '#/domain/tree';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { FolderView } from './FolderView';
import { useDocuments } from './useDocuments';

/** A folder of the user's documents. */
export default function DocumentFolderPage({ route }: NativeStackScreenProps<Routes, 'documentFolder'>) {
  const { item, isShare } = route.params;
  // The store's record comes first, so a rename reaches the title. While the folder isn't in the
  // store, for instance before the documents have loaded, the name from the route is shown.
  const folder = useSelector(({ home }: RootState) => nodeOf(home.documents, item.id));
  const pager = useDocuments();
  return (
    <PageContainer>
      <Header title={folder?.name ?? item.name} />
      <FolderView folder={item.id} isShare={isShare} pager={pager} />
    </PageContainer>
  );
}
