/*
 * Connects prepared tasks to the paged list. The state of each task is worked out here from `now`,
 * so a newer time updates the cards without loading anything.
 */
import type { ReactElement } from 'react';
import { StyleSheet, View } from 'react-native';
import { sizes } from '#/assets/theme';
import { FailedLine, PagedList, type Pager } from '#/components';
import type { Task } from '#/domain/records';
import { getProcessState, type TaskFilter } from '#/domain/taskList';
import { TaskListItem } from './TaskListItem';

type TaskListViewProps = {
  /** filtered and sorted */
  rows: Task[];
  filter: TaskFilter;
  now: number;
  itemClick: (task: Task) => void;
  showTaskArchive: (task: Task) => void;
  pager: Pager;
  /** a note below the last task */
  remark?: ReactElement | false;
};

/**
 * The filter's values are joined into one key, so a change of any field gives the list a different
 * `filterKey`. A footer is passed only with a remark, and it then also has to offer the retry when
 * loading failed below existing rows.
 */
export const TaskListView = ({ rows, filter, now, itemClick, showTaskArchive, pager, remark }: TaskListViewProps) => (
  <PagedList
    data={rows}
    filterKey={Object.values(filter).join()}
    keepsPlace
    keyExtractor={({ id }) => id}
    renderItem={({ item }) => (
      <TaskListItem
        item={item}
        state={getProcessState(item, now)}
        onPress={itemClick}
        showTaskArchive={showTaskArchive}
      />
    )}
    pager={pager}
    {...(remark && {
      ListFooterComponent: (
        <View style={styles.footer}>
          {pager.failed && rows.length > 0 && <FailedLine onRetry={pager.retry} />}
          {remark}
        </View>
      ),
    })}
  />
);

const styles = StyleSheet.create({ footer: { gap: sizes.ListWarpInColumnDistance } });
