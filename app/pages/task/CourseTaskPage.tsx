/*
 * Shows the tasks of one course under a filter bar, with a search bar that unfolds on demand and,
 * for one filter, shared answers in place of the task list. `loadTasks` dispatches the request,
 * but the rows come from the store through `taskListSelector`, so `pager` goes to the list view
 * without any rows of its own. `useTaskFilter` turns the stored list into `rows`, and both the
 * search bar and the filter bar change the filter through `narrow`. Pressing a row hands the task
 * to `openTask`, together with a way to load the list again.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { Header, IconButton, PageContainer, Remark, SearchBar, useQuery } from '#/components';
import { MOOC } from '#/domain/courses';
import { EventCode, type Task } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { SHOWCASE, taskMoocTabs, taskTabs } from '#/domain/taskList';
import { useAsCurrentCourse } from '#/parts/course/home/useAsCurrentCourse';
import { openTask, showTaskArchive } from '#/parts/task/openTask';
import { TaskFilterBar } from '#/parts/task/TaskFilterBar';
import { TaskListView } from '#/parts/task/TaskListView';
import { useTaskFilter } from '#/parts/task/useTaskFilter';
import { withResources } from '#/parts/task/withResources';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import { taskListSelector, userRoleSelector } from '#/state/selectors';
import { ExcellentAnswerList } from './ExcellentAnswerList';

/**
 * The notices are dispatched while the arguments are evaluated, so that request is already under
 * way when `withResources` is called.
 */
const loadTasks = ({ group_id }: { group_id: string }) =>
  withResources(group_id, dispatchAsync(HomeActions.getTaskNotices({ group_id })));

type CourseTaskPageProps = NativeStackScreenProps<Routes, 'courseTask' | 'courseMoocTask'>;

/** The tasks of a course. If the page is opened from a message, it has to open the course itself. */
export default function CourseTaskPage(props: CourseTaskPageProps) {
  // Two components keep the order of hooks fixed: `useAsCurrentCourse` sits in a component of its
  // own instead of behind a condition in `Tasks`.
  return props.route.params.fromMessage ? <TasksFromMessage {...props} /> : <Tasks {...props} />;
}

function TasksFromMessage(props: CourseTaskPageProps) {
  useAsCurrentCourse(props.route.params.item);
  return <Tasks {...props} />;
}

function Tasks({ route: { name, params } }: CourseTaskPageProps) {
  const { item: course } = params;
  // Wider than the test for the tabs below, which looks at the route name alone. A MOOC course on
  // the route `courseTask` opens its tasks as MOOC tasks but gets `taskTabs`.
  const isMooc = name === 'courseMoocTask' || course.course_property === MOOC;
  const loginRole = useSelector(userRoleSelector);
  const pager = useQuery(
    loadTasks,
    { group_id: course.id },
    // One student may hand in for a whole group.
    { staleOn: [EventCode.subgroupTaskFinished], group_id: course.id },
  );
  const { filter, narrow, rows, now } = useTaskFilter(useSelector(taskListSelector));
  const [showSearchBar, setShowSearchBar] = useState(false);

  // Stable callbacks, so that rows only render again when they change.
  const open = useCallback(
    (task: Task) => {
      // Calls `loadTasks` directly, since the new rows reach the page through the store. Using
      // `pager` here would add it to the dependencies of the callback.
      const refresh = () => void loadTasks({ group_id: course.id });
      void openTask(task, { role: loginRole, isMooc, refresh });
    },
    [course.id, loginRole, isMooc],
  );
  const showArchive = useCallback((task: Task) => showTaskArchive(task, loginRole, { isMooc }), [loginRole, isMooc]);
  // For a student this is `false`, which React renders as nothing.
  const remark = loginRole !== STUDENT && (
    <Remark text="*课程任务依托于备授课中的教学活动，需要在备授课目录中选择相应资源发布成学习任务。" />
  );
  return (
    <PageContainer>
      <Header title="任务" style={styles.top}>
        <IconButton
          icon="search"
          label="搜索任务"
          aria-expanded={showSearchBar}
          onPress={() => setShowSearchBar(!showSearchBar)}
        />
      </Header>
      {showSearchBar && (
        <View style={styles.search}>
          <SearchBar placeholder="请输入要搜索的关键字" onChange={(searchTaskName) => narrow({ searchTaskName })} />
        </View>
      )}
      <TaskFilterBar
        filter={filter}
        narrow={narrow}
        loginRole={loginRole}
        tabs={name === 'courseMoocTask' ? taskMoocTabs : taskTabs}
      />
      {filter.filterType === SHOWCASE ? (
        <ExcellentAnswerList group_id={course.id} />
      ) : (
        <TaskListView
          rows={rows}
          filter={filter}
          now={now}
          itemClick={open}
          showTaskArchive={showArchive}
          pager={pager}
          remark={remark}
        />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { backgroundColor: colors.WHITE },
  search: { paddingHorizontal: sizes.WarpRowDistance, backgroundColor: colors.WHITE },
});
