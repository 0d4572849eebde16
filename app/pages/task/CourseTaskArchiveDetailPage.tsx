/*
 * Splits the members of one archive row into finished and unfinished, each in a list of its own.
 * The row from the route is what was known when the page opened; the archive is loaded again here,
 * and its row with the same id takes over.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Header, LineSeparator, MainTitle, PageContainer, PagedList } from '#/components';
import { type ArchiveRow, finishedIn, unfinishedIn } from '#/domain/taskArchive';
import type { Routes } from '#/session/routes';
import { CompletionRow } from './CompletionRow';
import { useArchive } from './useArchive';

/** The members of a group who have finished a task, and those who have not. */
export default function CourseTaskArchiveDetailPage({
  route,
}: NativeStackScreenProps<Routes, 'courseTaskArchiveDetail'>) {
  const { row: opened } = route.params;
  const { rows } = useArchive(route.params);
  // Falls back to the opened row while the archive has no row with this id, so the page has
  // content from the start. When a member finishes later, the loaded row moves that person to the
  // upper list.
  const { name, members = [] } = rows.find(({ id }) => id === opened.id) ?? opened;
  return (
    <PageContainer>
      <Header title={name} />
      <People kind="已完成" rows={finishedIn(members)} />
      <People kind="未完成" rows={unfinishedIn(members)} />
    </PageContainer>
  );
}

/**
 * The number in the heading is the length of the list below it, so the two can not differ.
 */
const People = ({ kind, rows }: { kind: string; rows: ArchiveRow[] }) => (
  <View style={styles.half}>
    <MainTitle title={`${kind}（${rows.length}）`} style={styles.heading} />
    <LineSeparator />
    <PagedList
      data={rows}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => <CompletionRow item={item} />}
      placeholder={`暂无${kind}数据`}
      contentContainerStyle={styles.rows}
    />
  </View>
);

/**
 * With flex 1 both halves get the same height and scroll separately, however uneven their numbers
 * are.
 */
const styles = StyleSheet.create({
  half: {
    ...baseStyles.column_vsb,
    flex: 1,
    margin: sizes.WarpRowDistance,
    marginTop: 0,
    borderRadius: sizes.MiddleRadius,
    overflow: 'hidden',
    backgroundColor: colors.WHITE,
  },
  heading: { padding: 12 },
  rows: { flexGrow: 1 },
});
