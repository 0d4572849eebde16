/*
 * Lists the question sets of a course that have shared answers, each with its folder and its
 * number of shared answers. The records come from the query, but the folder path is worked out
 * from the resource tree in the store, which is why the row needs both. Pressing a row opens the
 * web page for these answers with the whole record.
 */
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { Desc, PagedList, Row, useQuery } from '#/components';
import { getResourcePath } from '#/domain/tree';
import { HomeApi } from '#/net/api';
import { FileIcon } from '#/parts/task/FileIcon';
import { withResources } from '#/parts/task/withResources';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';

const loadAnswers = ({ group_id }: { group_id: string }) =>
  withResources(group_id, HomeApi.querySharedAnswerRecords({ group_id }));

/** Question sets of a course whose best answers everybody may read. */
export function ExcellentAnswerList({ group_id }: { group_id: string }) {
  // Splits the rows from the rest of the query, because `PagedList` takes them as separate props.
  const { data, ...pager } = useQuery(loadAnswers, { group_id });
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  return (
    <PagedList
      inCard
      data={data}
      keyExtractor={({ node_id }) => node_id}
      renderItem={({ item }) => (
        <Row
          picture={<FileIcon node={item} />}
          title={item.name ?? ''}
          text={`位置：${getResourcePath(tree, item.parent_id)}`}
          state={<Desc text={`${item.shared_count ?? 0}份`} style={styles.count} />}
          onPress={() => push('courseQAShareWeb', { item, title: item.name })}
        />
      )}
      pager={pager}
    />
  );
}

const styles = StyleSheet.create({ count: { color: colors.BLUE } });
