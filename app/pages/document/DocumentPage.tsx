/*
 * Shows the user's documents in tabs that are fed by shared queries. Each entry of `tabs` names
 * its page and the query behind it. Only the selected page is mounted, while the queries belong to
 * `DocumentPage` and outlive a change of tab. A page receives just a pager and selects its nodes
 * from the store, so the latest, shared and deleted documents are different selections from the
 * same `home.documents`.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { Header, LineSeparator, PageContainer, type Pager, ScrollSelectBar, useQuery } from '#/components';
import { type AnyDocument, isOwnDocument, latestDocuments, sharedDocuments, withoutTrashed } from '#/domain/documents';
import * as points from '#/domain/trackingPoints';
import { rootOf, topLevelOf } from '#/domain/tree';
import { openShared } from '#/flows/openDocument';
import { toBuriedPoint } from '#/net/analytics';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import type { RootState } from '#/state';
import { Quota } from './DiskBar';
import { DocumentDeletes } from './DocumentDeletes';
import { DocumentList } from './DocumentList';
import { DocumentTags } from './DocumentTags';
import { FolderView, showFolder } from './FolderView';
import { useDocuments } from './useDocuments';

type TabProps = { pager: Partial<Pager> };

function DocumentListView({ pager }: TabProps) {
  // Selects the id and not the record, so a change to the root's other fields doesn't by itself
  // render this tab again. It is undefined until the documents have loaded.
  const root = useSelector(({ home }: RootState) => rootOf(home.documents)?.id);
  return (
    <FolderView folder={root} pager={pager}>
      <Quota />
    </FolderView>
  );
}

function LatestDocuments({ pager }: TabProps) {
  const nodes = useSelector(({ home }: RootState) => latestDocuments(home.documents));
  return <DocumentList view="latest" nodes={nodes} pager={pager} />;
}

function DocumentCollects({ pager }: TabProps) {
  // Favourites have their own list in the store, as they may belong to other users and then aren't
  // among `home.documents`.
  const nodes = useSelector(({ home }: RootState) => withoutTrashed(home.documentCollects));
  // A folder of the user's own opens as a page of the disk. Any other is opened as a share,
  // because the folder page looks its record up in the user's documents. Ownership is determined
  // at the tap, with the state of that moment.
  const show = (item: AnyDocument) => {
    const { auth, home } = readState((state) => state);
    if (isOwnDocument(auth.user.id, home.documents, item)) push('documentFolder', { item, title: item.name });
    else void openShared(item);
  };
  return <DocumentList view="collects" nodes={nodes} pager={pager} onFolder={show} />;
}

function DocumentShares({ pager }: TabProps) {
  const nodes = useSelector(({ home }: RootState) => sharedDocuments(home.documents));
  return <DocumentList view="shares" nodes={nodes} pager={pager} onFolder={(node) => showFolder(node, true)} />;
}

type Tab = {
  title: string;
  point: () => points.TrackingPoint;
  /**
   * A key of `pagers`: tabs with the same source share one query, so a refresh in one of them
   * serves the others too.
   */
  source: 'disk' | 'collects' | 'tags';
  Page: ComponentType<TabProps>;
};
/**
 * The tuple type promises at least one entry, which makes `tabs[0]` a valid fallback for the type
 * checker.
 */
const tabs: [Tab, ...Tab[]] = [
  { title: '我的文档', point: points.note_point, source: 'disk', Page: DocumentListView },
  { title: '最新', point: points.note_latest_point, source: 'disk', Page: LatestDocuments },
  { title: '我的收藏', point: points.note_favorites_point, source: 'collects', Page: DocumentCollects },
  { title: '我的分享', point: points.note_shared_point, source: 'disk', Page: DocumentShares },
  { title: '标签', point: points.note_tags_point, source: 'tags', Page: DocumentTags },
  { title: '回收站', point: points.note_trash_point, source: 'disk', Page: DocumentDeletes },
];

/** The user's own documents. */
export default function DocumentPage() {
  const [selected, setSelected] = useState(0);
  // Called on each render whichever tab is selected, since hooks must not depend on a condition.
  const pagers = {
    disk: useDocuments(),
    collects: useQuery(() => dispatchAsync(HomeActions.getDocumentCollects()), {}),
    tags: useQuery(() => dispatchAsync(HomeActions.getDocumentTags()), {}),
  };
  // Otherwise later requests would still name the documents in their Referer.
  useEffect(() => () => dispatch(HomeActions.setDocuments({ method: 'get', data: [] })), []);

  const choose = (index: number) => {
    // Without this, a tap on the current tab would be reported as another visit.
    if (index === selected) return;
    setSelected(index);
    // Reported only on a change of tab, with the top level of the documents as it is in the store
    // at that moment. Opening the page doesn't pass through here.
    toBuriedPoint(tabs[index]?.point(), { document: readState(({ home }) => topLevelOf(home.documents)) });
  };
  const { source, Page } = tabs[selected] ?? tabs[0];
  // The `key` ties a page's state to its tab: search text or ticks don't carry over, even if two
  // tabs were to use the same component.
  return (
    <PageContainer>
      <Header title="我的文档" style={styles.white} />
      <ScrollSelectBar
        source={tabs.map(({ title }, key) => ({ key, title }))}
        selectedIndex={selected}
        onSelect={({ key }) => choose(key)}
        showLine
        spaceDistance={30 - 2 * GAP}
        style={[styles.white, styles.tabs]}
        textWarpStyle={styles.tab}
        textStyle={styles.title}
        selectStyle={styles.selected}
        selectLineStyle={styles.line}
      />
      <LineSeparator />
      <Page key={selected} pager={pagers[source]} />
    </PageContainer>
  );
}

/**
 * Also the padding on both sides of each tab, so neighbouring titles are already `2 * GAP` apart
 * and `spaceDistance` adds only the rest up to 30. If it were 10, that would be 10 + 10 of padding
 * and 10 of distance. A change here therefore leaves the titles equally far apart.
 */
const GAP = sizes.WarpRowDistance;
const styles = StyleSheet.create({
  white: { backgroundColor: colors.WHITE },
  // A long list below must not shrink them.
  tabs: { flexShrink: 0 },
  tab: { paddingTop: 12, paddingBottom: 0, paddingHorizontal: GAP },
  title: { fontSize: sizes.TitleFont, lineHeight: 22, marginBottom: 6, color: colors.BLACK },
  selected: { color: colors.BLUE },
  line: { width: 30, height: 3, borderRadius: 2, backgroundColor: colors.BLUE },
});
