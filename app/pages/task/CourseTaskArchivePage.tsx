/*
 * Shows the archive of a task in two steps of narrowing. The class filter applies first and
 * determines the summary and the totals; the state and the name then reduce only the rows below
 * them. A row that has members leads to a page about them, the others can not be pressed.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  ClassFilterBar,
  CustomSelect,
  Desc,
  Header,
  IconButton,
  PageContainer,
  PagedList,
  SearchBar,
} from '#/components';
import { finishedIn, narrowArchive, unfinishedIn } from '#/domain/taskArchive';
import { Distribution } from '#/domain/tasks';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { CompletionRow } from './CompletionRow';
import { TaskSummary } from './TaskSummary';
import { useArchive } from './useArchive';

/**
 * The position of a label is its value: 0 for all, 1 for unfinished, 2 for finished. The value is
 * passed on as the finish filter, so the order of the labels must not change.
 */
const states = ['全部', '未完成', '已完成'].map((label, value) => ({ label, value }));

/** Who has finished a task, and who has not. */
export default function CourseTaskArchivePage({ route }: NativeStackScreenProps<Routes, 'courseTaskArchive'>) {
  const { item, subgroup_id } = route.params;
  // These rows cover every class; all filters below start from them.
  const { task, rows: all, members, classes, pager } = useArchive(route.params);
  const [class_id, setClass] = useState('');
  const [finish, setFinish] = useState(0);
  const [name, setName] = useState('');
  const [showSearchBar, setShowSearchBar] = useState(false);
  // If one of two people has finished, the summary says 1/2. Choosing the class of the one who has
  // finished makes it 1/1, while choosing the state 已完成 shortens the list and leaves the summary
  // at 1/2.
  const ofClass = narrowArchive(all, { class_id });
  const finished = finishedIn(ofClass).length;

  // Stays undefined until the task is known. Tasks assigned to groups get no class filter. The
  // publisher is found by matching the task's creator_id with the members, and has no name if that
  // person is not among them.
  const head = task && (
    <View style={styles.head}>
      {task.assign_to_type !== Distribution.groups && (
        <ClassFilterBar courseClassList={classes} onSelectClass={setClass} />
      )}
      <TaskSummary
        task={task}
        publisher={members.find(({ user_id }) => user_id === task.creator_id)?.nickname}
        finished={finished}
        total={ofClass.length}
      />
      <View style={styles.totals}>
        <Total count={ofClass.length} name="全部" color={colors.GREEN} />
        <Total count={finished} name="已完成" color={colors.BLUE} />
        <Total count={unfinishedIn(ofClass).length} name="未完成" color={colors.RED} />
      </View>
      <View style={styles.filter}>
        <CustomSelect title="完成状态" data={states} value={finish} onValueChange={setFinish} />
        <IconButton
          icon="search"
          label="搜索"
          hitSlop={12}
          aria-expanded={showSearchBar}
          onPress={() => setShowSearchBar(!showSearchBar)}
        />
      </View>
      {showSearchBar && <SearchBar placeholder="请输入要搜索的关键字" onChange={setName} />}
    </View>
  );
  // The filterKey contains all three filters and so changes with each of them. A press passes on
  // the row together with the item and the subgroup, from which the detail page loads the same
  // archive and finds the row again by its id.
  return (
    <PageContainer>
      <Header title="任务完成详情" />
      <PagedList
        inCard
        data={narrowArchive(ofClass, { finish, name })}
        filterKey={`${class_id} ${finish} ${name}`}
        keyExtractor={({ id }) => id}
        ListHeaderComponent={head}
        renderItem={({ item: row }) => (
          <CompletionRow
            item={row}
            showClass
            onPress={
              row.members?.length ? () => push('courseTaskArchiveDetail', { item, subgroup_id, row }) : undefined
            }
          />
        )}
        pager={pager}
      />
    </PageContainer>
  );
}

/**
 * The colour marks only the number and is the one that the state has in the rows: blue for
 * finished, red for unfinished.
 */
const Total = ({ count, name, color }: { count: number; name: string; color: string }) => (
  <View style={styles.total}>
    <Desc text={count} style={[styles.count, { color }]} />
    <Desc text={name} />
  </View>
);

const styles = StyleSheet.create({
  head: { gap: sizes.ListWarpInColumnDistance, marginBottom: sizes.ListWarpInColumnDistance },
  totals: {
    ...baseStyles.row_hsa_vc,
    paddingVertical: 12,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
  },
  total: { ...baseStyles.column_hc, flex: 1 },
  count: { fontSize: 20, lineHeight: 26, fontWeight: 'bold' },
  filter: { ...baseStyles.row_hsb_vc, paddingRight: 4 },
});
