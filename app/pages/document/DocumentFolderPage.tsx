import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Header, PageContainer, useQuery } from '#/components';
import { nodeOf } from '#/domain/tree';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { FolderView } from './FolderView';

/** A folder of the user's documents. */
export default function DocumentFolderPage({ route }: NativeStackScreenProps<Routes, 'documentFolder'>) {
  const { item, isShare } = route.params;
  const folder = useSelector(({ home }: RootState) => nodeOf(home.documents, item.id));
  const pager = useQuery(() => dispatchAsync(HomeActions.getDocumentList()), {}, { once: true });
  return (
    <PageContainer>
      <Header title={folder?.name ?? item.name} />
      <FolderView folder={item.id} isShare={isShare} pager={pager} />
    </PageContainer>
  );
}
