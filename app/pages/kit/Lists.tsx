import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Button, CustomFlatList, CustomSectionList, Desc, EmptyListView, LineSeparator, Title } from '#/components';

const rows = (count: number) => Array.from({ length: count }, (_, index) => `第${index + 1}讲`);

/** Pull down to empty the list, pull again to fill it; it grows at its end. */
export function Lists() {
  const [count, setCount] = useState(20);
  const [refreshing, setRefreshing] = useState(false);
  const [sections, setSections] = useState(false);
  const onRefresh = () => {
    setRefreshing(true);
    setTimeout(() => {
      setRefreshing(false);
      setCount(count ? 0 : 20);
    }, 600);
  };
  const list = {
    keyExtractor: (title: string) => title,
    renderItem: ({ item }: { item: string }) => <Title title={item} style={styles.row} />,
    ItemSeparatorComponent: LineSeparator,
    refreshing,
    onRefresh,
  };
  return (
    <>
      <Button text={sections ? '不分组' : '分组'} round={false} onPress={() => setSections(!sections)} />
      {sections ? (
        <CustomSectionList
          {...list}
          sections={['上册', '下册'].map((key) => ({ key, data: rows(12) }))}
          renderSectionHeader={({ section }) => <Desc text={section.key} style={styles.head} />}
        />
      ) : (
        <CustomFlatList
          {...list}
          data={rows(count)}
          onEndReached={() => setCount((now) => now && Math.min(now + 20, 100))}
          ListEmptyComponent={<EmptyListView style={styles.empty} />}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  row: { padding: sizes.WarpInRowDistance, backgroundColor: colors.WHITE },
  head: { padding: 8, backgroundColor: colors.BG },
  empty: { height: 400 },
});
