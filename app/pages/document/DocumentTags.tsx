/*
 * Lists the tags with the number of live documents under each; a press opens the tag's own screen.
 * The counts are worked out from the disk in the store rather than requested, so they follow a
 * change of either tags or documents.
 */
import { useMemo, useState } from 'react';
import { useSelector } from 'react-redux';
import { BarButton, BottomBar, Label, PagedList, type Pager, Row } from '#/components';
import { getDocumentResourceByTag, liveDocuments } from '#/domain/documents';
import type { DocumentTag } from '#/domain/records';
import { rootOf } from '#/domain/tree';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { CreateTagModal } from './CreateTagModal';

/** The predefined tags, and the user's own. */
export function DocumentTags({ pager }: { pager: Partial<Pager> }) {
  const tags = useSelector(({ home }: RootState) => home.documentTags);
  const disk = useSelector(({ home }: RootState) => home.documents);
  const rows = useMemo(() => {
    // An empty tag gives the number 0, for which the row shows no label. Before loading the count
    // is '--', which differs from 0 and is therefore shown.
    const countOf = (tag: DocumentTag) =>
      // Unknown until the documents have loaded.
      rootOf(disk) ? getDocumentResourceByTag(liveDocuments(disk), tag).length : '--';
    return tags.map((tag) => ({ tag, count: countOf(tag) }));
  }, [tags, disk]);
  // The dialog is mounted only while this is true, so each opening starts with fresh state.
  const [isAdding, setAdding] = useState(false);
  return (
    <>
      <PagedList
        inCard
        data={rows}
        keyExtractor={({ tag }) => tag.id}
        pager={pager}
        renderItem={({ item: { tag, count } }) => {
          const { name = '' } = tag;
          return (
            <Row
              title={name}
              state={count !== 0 && <Label text={String(count)} />}
              onPress={() => push('documentTagDetail', { item: tag, title: name })}
            />
          );
        }}
      />
      <BottomBar>
        <BarButton text="+添加标签" onPress={() => setAdding(true)} />
      </BottomBar>
      {isAdding && <CreateTagModal onClose={() => setAdding(false)} />}
    </>
  );
}
