/*
 * Imitates a paged list without a server: the row count stands for the loaded pages, and a timer
 * stands for the request. A button switches to a sectioned list, which shares the refresh but has
 * fixed rows.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Button, CustomSectionList, Desc, LineSeparator, PagedList, Row, Title } from '#/components';

/**
 * Numbered from 1, so the titles within one list are distinct and can serve as its keys.
 */
const rows = (count: number) => Array.from({ length: count }, (_, index) => `第${index + 1}讲`);
const keyExtractor = (title: string) => title;
const PAGE_SIZE = 20;

/** Pull down to empty the list, pull again to fill it. It grows at its end, and its third page fails once. */
export function Lists() {
  const [count, setCount] = useState(PAGE_SIZE);
  const [refreshing, setRefreshing] = useState(false);
  const [failed, setFailed] = useState(false);
  const [sections, setSections] = useState(false);
  // The count is the one from the render in which the pull began: 40 rows become 0 after 600 ms,
  // and 0 becomes 20. A failure is cleared as well.
  const refresh = () => {
    setRefreshing(true);
    setTimeout(() => {
      setRefreshing(false);
      setFailed(false);
      setCount(count ? 0 : PAGE_SIZE);
    }, 600);
  };
  // Adds the page itself instead of calling next, which would fail again at 40.
  const retry = () => {
    setFailed(false);
    setCount(count + PAGE_SIZE);
  };
  // From 20 it goes to 40, where the next call fails; retry makes it 60, then come 80 and 100,
  // where it stops. An empty list stays empty until it is refreshed.
  const next = () => {
    if (count === 2 * PAGE_SIZE) setFailed(true);
    else if (count && count < 5 * PAGE_SIZE) setCount(count + PAGE_SIZE);
  };
  return (
    <>
      <Button text={sections ? '不分组' : '分组'} round={false} onPress={() => setSections(!sections)} />
      {sections ? (
        <CustomSectionList
          keyExtractor={keyExtractor}
          renderItem={({ item }) => <Title title={item} style={styles.row} />}
          ItemSeparatorComponent={LineSeparator}
          refreshing={refreshing}
          onRefresh={refresh}
          sections={['上册', '下册'].map((key) => ({ key, data: rows(12) }))}
          renderSectionHeader={({ section }) => <Desc text={section.key} style={styles.head} />}
        />
      ) : (
        <PagedList
          inCard
          data={rows(count)}
          keyExtractor={keyExtractor}
          renderItem={({ item }) => <Row title={item} />}
          pager={{ refreshing, failed, refresh, next, retry }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { padding: sizes.WarpInRowDistance, backgroundColor: colors.WHITE },
  head: { padding: 8, backgroundColor: colors.BG },
});
