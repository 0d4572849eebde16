/*
 * Lists the direct children of one folder out of the documents handed over by the route. Opening a
 * subfolder pushes this same screen with another folder, so going deeper needs no new listing from
 * the server. The favourites are queried separately.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo } from 'react';
import { HomeActions } from '#/actions';
import { Header, PageContainer, useQuery } from '#/components';
import type { AnyDocument } from '#/domain/documents';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import { DocumentList } from './DocumentList';

/** A folder that another user shares. */
export default function ShareDocumentFolderPage({ route }: NativeStackScreenProps<Routes, 'shareDocumentFolder'>) {
  const { item: folder, root, documents } = route.params;
  const { data: collects } = useQuery(() => dispatchAsync(HomeActions.getDocumentCollects()), {});
  const nodes = useMemo(
    () =>
      documents
        .filter(({ parent_id }) => parent_id === folder.id)
        .map(({ is_collected, ...node }) => ({
          ...node,
          from_shared: true,
          root_node_id: root.id,
          // The favourites in the share's own data are outdated after the first change.
          is_collected: collects ? undefined : is_collected,
        })),
    [documents, folder, root, collects],
  );
  // Only the folder changes from level to level. The root stays that of the share, so root_node_id
  // is the same for nodes at any depth.
  const show = (item: AnyDocument) =>
    push('shareDocumentFolder', { item, root, documents, title: `文件夹-${item.name}` });
  return (
    <PageContainer>
      <Header title={folder.name} />
      <DocumentList view="visit" nodes={nodes} pager={{}} onFolder={show} />
    </PageContainer>
  );
}
