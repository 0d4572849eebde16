/*
 * Renders task reminders as a paged list, one row per task with its course, two labels and its
 * deadline. Rows and paging state come from the parent, and a press passes the whole task back
 * through `itemClick`.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, Label, PagedList, type Pager, Row } from '#/components';
import { formatDate } from '#/domain/dates';
import type { Task } from '#/domain/records';
import { getTypeByAssignToType, getTypeByTasktype } from '#/domain/tasks';
import { t } from '#/i18n/t';

/**
 * Common start of the translation keys; `text1` and `text2` are appended to it, so it has to match
 * the path in the translations.
 */
const texts = 'home:renderContent.TeachingSpace.sub_page.courseTaskRemind.renderContent.TaskRemindListView.renderItem';

type TaskRemindListViewProps = { rows?: Task[]; itemClick: (task: Task) => void; pager: Pager };

/**
 * A row is keyed by `node_id`, or by `id` if that is null or undefined. The key has to be unique
 * within the list.
 */
export const TaskRemindListView = ({ rows, itemClick, pager }: TaskRemindListViewProps) => (
  <PagedList
    inCard
    data={rows}
    keyExtractor={({ node_id, id }) => node_id ?? id}
    renderItem={({ item }) => <Reminder task={item} onPress={() => itemClick(item)} />}
    pager={pager}
  />
);

function Reminder({ task, onPress }: { task: Task; onPress: () => void }) {
  // These defaults replace undefined but not null.
  const { name = '', group_name = '', end_time, task_type = 0, assign_to_type = 0, finish_type } = task;
  return (
    <Row title={name} isBold onPress={onPress}>
      <View style={styles.line}>
        <Desc text={`${t(`${texts}.text1`)}${group_name}`} numberOfLines={1} style={styles.course} />
        <Label text={getTypeByAssignToType(assign_to_type, finish_type)} />
        <Label text={getTypeByTasktype(task_type)} />
      </View>
      <View style={styles.line}>
        <AppIcon.timer size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />
        <Desc text={t(`${texts}.text2`, { time: formatDate(end_time, 'YYYY/MM/DD HH:mm') })} />
      </View>
    </Row>
  );
}

/**
 * With `pointerEvents` set to none, touches on these lines go to the `Row` around them, so the
 * whole row reacts to a press.
 */
const styles = StyleSheet.create({
  line: { ...baseStyles.row_vc, pointerEvents: 'none', gap: 6, width: '100%' },
  course: { flex: 1 },
});
