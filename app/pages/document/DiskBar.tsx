import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BottomBar, Desc } from '#/components';
import { liveDocuments } from '#/domain/documents';
import { rootOf } from '#/domain/tree';
import type { RootState } from '#/state';

type DiskBarProps = { below?: ReactNode; children?: ReactNode };

/** The actions of a page of the disk, and what stands below them. */
export const DiskBar = ({ below, children }: DiskBarProps) => (
  <BottomBar>
    <View style={styles.column}>
      {children && <View style={styles.buttons}>{children}</View>}
      {below}
    </View>
  </BottomBar>
);

/** How many documents the user keeps, and may keep, as far as that is known. */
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
