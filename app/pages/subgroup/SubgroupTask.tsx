/*
 * Shows the tasks of one sub-group with a search field and a filter bar. The query loads them into
 * the store, from where the rows are selected and then narrowed by one filter that both controls
 * change. Opening a task or its archive passes on the id of the sub-group, so the next step knows
 * on whose behalf the task is viewed.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { SearchBar, useQuery } from '#/components';
import type { Role, Subgroup } from '#/domain/records';
import { SHOWCASE, taskTabs } from '#/domain/taskList';
import { getSubTasks } from '#/domain/tasks';
import { openTask, showTaskArchive } from '#/parts/task/openTask';
import { TaskFilterBar } from '#/parts/task/TaskFilterBar';
import { TaskListView } from '#/parts/task/TaskListView';
import { useTaskFilter } from '#/parts/task/useTaskFilter';
import { withResources } from '#/parts/task/withResources';
import { dispatchAsync } from '#/session/session';
import { subtaskListSelector, userRoleSelector } from '#/state/selectors';

/**
 * The showcase tab is left out here. The list is built once at module level, so the filter bar
 * gets the same array on each render.
 */
const tabs = taskTabs.filter(({ key }) => key !== SHOWCASE);

type SubgroupTaskQuery = { group_id: string; subgroup_id: string; loginRole: Role };
/**
 * The dispatch has already started when its promise is handed to withResources, along with the id
 * of the course.
 */
const loadTasks = (query: SubgroupTaskQuery) =>
  withResources(query.group_id, dispatchAsync(HomeActions.getSubgroupTasks(query)));

/** The tasks of the course that are assigned to a sub-group. */
export function SubgroupTask({ subgroup }: { subgroup: Subgroup }) {
  const { id: subgroup_id, group_id } = subgroup;
  const loginRole = useSelector(userRoleSelector);
  // Search text and tab choices both go through narrow, so they combine in one filter and the rows
  // follow from it.
  const { filter, narrow, rows, now } = useTaskFilter(getSubTasks(useSelector(subtaskListSelector)));
  // The role is part of the query, since the request for the tasks is made with it. Its refresh is
  // also handed to openTask, which can use it to reload this list.
  const pager = useQuery(loadTasks, { group_id, subgroup_id, loginRole });
  return (
    <>
      <View style={styles.search}>
        <SearchBar placeholder="请输入要搜索的关键字" onChange={(searchTaskName) => narrow({ searchTaskName })} />
      </View>
      <TaskFilterBar filter={filter} narrow={narrow} loginRole={loginRole} tabs={tabs} />
      <TaskListView
        rows={rows}
        filter={filter}
        now={now}
        itemClick={(task) => void openTask({ ...task, subgroup_id }, { role: loginRole, refresh: pager.refresh })}
        showTaskArchive={(task) => showTaskArchive(task, loginRole, { subgroup_id })}
        pager={pager}
      />
    </>
  );
}

/**
 * There is no padding at the bottom because the filter bar follows directly below the search
 * field.
 */
const styles = StyleSheet.create({
  search: { padding: sizes.WarpRowDistance, paddingBottom: 0, backgroundColor: colors.WHITE },
});
