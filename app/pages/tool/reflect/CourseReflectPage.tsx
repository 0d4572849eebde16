/*
 * Lists reflections on a course and lets the user sort, search, open, add and delete them. The
 * sort order goes into the query as part of its fields, while the search text is only applied to
 * the loaded records, through `findReflections`. Opening and adding both lead to the same edit
 * page, which gets a `reflect_id` only for a reflection that exists. A deletion passes through a
 * dialog and a spinner, and then refreshes the list.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  CustomSelect,
  Header,
  IconButton,
  PageContainer,
  PagedList,
  Row,
  SearchBar,
  useQuery,
} from '#/components';
import { formatDate } from '#/domain/dates';
import { findReflections, type Reflection } from '#/domain/reflections';
import { confirmRemoval } from '#/feedback/dialog';
import { toast_fail, toast_success, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { ReflectCover } from './ReflectCover';

const FIELDS = [
  { label: '创建时间', value: 1 },
  { label: '更新时间', value: 2 },
];
/** The values of `sort_type`. */
const SHOWN_AS_UP = 1;
const SHOWN_AS_DOWN = 2;

/** A teacher's reflections on their teaching in a course. */
export default function CourseReflectPage({ route }: NativeStackScreenProps<Routes, 'courseReflect'>) {
  const group_id = route.params.item.id;
  const userId = useSelector(({ auth }: RootState) => auth.user.id);
  // Field and direction share one object, which is sent as it is. Each control therefore spreads
  // the old value first: picking another field keeps the direction, and the reverse.
  const [order, setOrder] = useState({ sort_filed: 1, sort_type: SHOWN_AS_UP });
  const [search, setSearch] = useState('');
  const [showSearchBar, setShowSearchBar] = useState(false);
  // The empty default lets the list render before the first answer. The rest of the result goes to
  // `PagedList` as its pager.
  const { data = [], ...pager } = useQuery(HomeApi.queryMyRethink, { group_id, ...order });

  // Three outcomes are told apart: success, an answer without success, and no answer at all. The
  // last shows neither toast here.
  const sendDelete = async ({ id: rethinkId }: Reflection) => {
    const answer = await HomeApi.deleteMyRethink({ group_id, rethinkId });
    if (answer?.success) toast_success('删除成功');
    else if (answer) toast_fail('删除失败');
    // Runs after a failure too, so that the list is loaded again whatever the outcome was.
    pager.refresh();
  };
  const remove = (item: Reflection) =>
    confirmRemoval('提示', `是否确定删除教学反思“${item.title ?? ''}”`, () => void withSpinner(() => sendDelete(item)));
  const isUp = order.sort_type === SHOWN_AS_UP;
  return (
    <PageContainer>
      <Header title="教学反思" />
      <View style={styles.filter}>
        <IconButton
          icon={isUp ? 'arrowup' : 'arrowdown'}
          label="排序方式"
          onPress={() => setOrder({ ...order, sort_type: isUp ? SHOWN_AS_DOWN : SHOWN_AS_UP })}
        />
        <CustomSelect
          title="排序"
          data={FIELDS}
          value={order.sort_filed}
          onValueChange={(sort_filed) => setOrder({ ...order, sort_filed })}
        />
        <View style={styles.space} />
        <IconButton
          icon="search"
          label="搜索"
          aria-expanded={showSearchBar}
          onPress={() => {
            setShowSearchBar(!showSearchBar);
            // Closing the bar must also drop its text, or the list would stay filtered with
            // nothing on screen to show why.
            setSearch('');
          }}
        />
      </View>
      {showSearchBar && (
        <View style={styles.search}>
          <SearchBar placeholder="请输入要搜索的关键字" onChange={setSearch} />
        </View>
      )}
      <PagedList
        inCard
        data={findReflections(data, userId, search)}
        filterKey={search}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <Row
            title={item.title ?? ''}
            lines={2}
            text={formatDate(item.created_at)}
            state={<ReflectCover content={item.content} />}
            onPress={() => push('courseReflectEdit', { group_id, reflect_id: item.id, title: item.title })}
            onLongPress={() => remove(item)}
          />
        )}
        pager={pager}
      />
      <BottomBar>
        <BarButton text="添加教学反思" onPress={() => push('courseReflectEdit', { group_id, title: '添加教学反思' })} />
      </BottomBar>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  filter: { ...baseStyles.row_vc, gap: 12, paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 6 },
  space: { flex: 1 },
  search: { paddingHorizontal: sizes.WarpRowDistance, backgroundColor: colors.BG },
});
