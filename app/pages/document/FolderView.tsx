import type { ReactNode } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { BarButton, type Pager } from '#/components';
import { type AnyDocument, withoutTrashed } from '#/domain/documents';
import { childrenOf, nodeOf } from '#/domain/tree';
import { dispatchWithSpinner } from '#/feedback/toast';
import { showCreateMenu } from '#/parts/resource/createMenu';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { DiskBar } from './DiskBar';
import { DocumentList } from './DocumentList';

export const showFolder = (item: AnyDocument, isShare = false) =>
  push('documentFolder', { item, isShare, title: `文件夹-${item.name}` });

const addTo = (parent_id: string) =>
  showCreateMenu({
    create: (node) => dispatchAsync(HomeActions.createDocument({ parent_id, node })),
    paste: () => dispatchWithSpinner(HomeActions.clipboardPaste({ source: 'document', parent_id })),
  });

type FolderViewProps = {
  /** a folder, or the root of the disk once that has loaded */
  folder?: string;
  /** it was opened from the shares, where nothing can be added */
  isShare?: boolean;
  pager: Partial<Pager>;
  /** shown below the button that adds documents */
  children?: ReactNode;
};

/** The contents of a folder of the user's disk. */
export function FolderView({ folder, isShare = false, pager, children }: FolderViewProps) {
  const disk = useSelector(({ home }: RootState) => home.documents);
  // Undefined for a folder of another user, which may be among the favourites.
  const ownFolder = nodeOf(disk, folder);
  return (
    <>
      <DocumentList
        view={isShare ? 'sharedFolder' : 'disk'}
        nodes={childrenOf(withoutTrashed(disk), folder)}
        pager={pager}
        onFolder={(node) => showFolder(node, isShare)}
      />
      {ownFolder && !isShare && (
        <DiskBar below={children}>
          <BarButton text="+新增" style={{ height: 40 }} onPress={() => addTo(ownFolder.id)} />
        </DiskBar>
      )}
    </>
  );
}
