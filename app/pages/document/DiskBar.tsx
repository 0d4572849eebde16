import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BottomBar, Desc } from '#/components';
import { liveDocuments } from '#/domain/documents';
import { rootOf } from '#/domain/tree';
import type { RootState } from '#/state';

type DiskBarProps = { below?: ReactNode; children?: ReactNode };

/** The buttons at the bottom of a page with documents, and content below them. */
export const DiskBar = ({ below, children }: DiskBarProps) => (
  <BottomBar>
    <View style={styles.column}>
      {children && <View style={styles.buttons}>{children}</View>}
      {below}
    </View>
  </BottomBar>
);

/** The number of the user's documents and its limit, once the documents have loaded. */
export function Quota() {
  const disk = useSelector(({ home }: RootState) => home.documents);
  const limit = useSelector(({ home }: RootState) => home.courseConfig.ta_node_resource_number ?? '--');
  if (!rootOf(disk)) return null;
  const text = `${liveDocuments(disk).length}/${limit}`;
  return <Desc text={text} style={styles.quota} />;
}

const styles = StyleSheet.create({
  column: { flex: 1, gap: 4 },
  buttons: { flexDirection: 'row', gap: 12 },
  quota: { textAlign: 'center' },
});
