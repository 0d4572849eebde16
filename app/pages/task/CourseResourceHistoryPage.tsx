/*
 * Joins two sources: the viewing history, which comes from a query, and the course's resource
 * tree, which is read from the store. The history supplies names and times, while the tree
 * supplies the location of a resource and the node to open. Sorting happens on the device, so
 * changing the field or the order needs no new request.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  CustomPressable,
  CustomSelect,
  Desc,
  Header,
  IconButton,
  PageContainer,
  PagedList,
  Title,
  useQuery,
} from '#/components';
import { MOOC } from '#/domain/courses';
import { formatDate } from '#/domain/dates';
import { type Order, sortedBy } from '#/domain/order';
import type { ViewedResource } from '#/domain/records';
import { getResourcePath, nodeOf } from '#/domain/tree';
import { toastDeleted } from '#/feedback/resources';
import { HomeApi } from '#/net/api';
import { openNode } from '#/parts/resource/openNode';
import { FileIcon } from '#/parts/task/FileIcon';
import { withResources } from '#/parts/task/withResources';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

/**
 * The values are names of fields of a history entry, since the chosen one is passed straight to
 * sortedBy.
 */
const sortings: { value: 'name' | 'type' | 'view_time'; label: string }[] = [
  { value: 'name', label: '按资源名称排序' },
  { value: 'type', label: '按资源类型排序' },
  { value: 'view_time', label: '按最近查看时间' },
];

/**
 * Defined outside the component, so that the query gets the same function at every render. The
 * history goes through withResources because the page also needs the resource tree of the course.
 */
const loadHistory = ({ group_id }: { group_id: string }) =>
  withResources(group_id, HomeApi.getResourceRecordHistory({ group_id }));

/** The resources that the user has viewed in a course. */
export default function CourseResourceHistoryPage({ route }: NativeStackScreenProps<Routes, 'courseResourceHistory'>) {
  const { id: group_id, course_property } = route.params.item;
  const { data: viewed = [], ...pager } = useQuery(loadHistory, { group_id });
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  const role = useSelector(userRoleSelector);
  // The type of an indexed element may include undefined, hence the fallback; both sides give
  // view_time. Together with the descending order, the resource viewed last comes first.
  const [field, setField] = useState(sortings[2]?.value ?? 'view_time');
  const [order, setOrder] = useState<Order>('desc');
  const isAscending = order === 'asc';

  // A history entry may outlive its resource. The entry is therefore looked up by id in the
  // current tree, and only a node found there is opened; otherwise a toast says that it was
  // deleted.
  const open = ({ id }: ViewedResource) => {
    const node = nodeOf(tree, id);
    // The refresh is handed over so that the history can be loaded again from there. The promise
    // is deliberately not awaited, as a press handler has no use for its result.
    if (node) void openNode(node, { role, isMooc: course_property === MOOC, refresh: pager.refresh });
    else toastDeleted();
  };
  // The filterKey combines field and order, for example "view_time desc", so it changes with
  // either of them.
  return (
    <PageContainer>
      <Header title="查看记录" />
      <View style={styles.sorting}>
        <IconButton
          icon={isAscending ? 'arrowup' : 'arrowdown'}
          label={isAscending ? '升序' : '降序'}
          color={colors.BLUE}
          hitSlop={12}
          onPress={() => setOrder(isAscending ? 'desc' : 'asc')}
        />
        <CustomSelect title="排序方式" flex={1} data={sortings} value={field} onValueChange={setField} />
      </View>
      <PagedList
        data={sortedBy(viewed, field, order)}
        filterKey={`${field} ${order}`}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <CustomPressable style={styles.card} onPress={() => open(item)}>
            <View style={styles.name}>
              <FileIcon node={item} />
              <Title title={item.name} numberOfLines={1} style={styles.title} />
            </View>
            <Desc text={`最近观看时间：${formatDate(item.view_time, 'YYYY-MM-DD HH:mm:ss')}`} />
            <Desc text={`位置：${getResourcePath(tree, item.parent_id)}`} />
          </CustomPressable>
        )}
        pager={pager}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  sorting: { ...baseStyles.row_vc, gap: 16, paddingHorizontal: 16, paddingVertical: 4 },
  card: { gap: 4, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  name: { ...baseStyles.row_vc, gap: 8 },
  title: { flexShrink: 1, color: colors.BLUE },
});
