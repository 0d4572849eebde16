/*
 * Draws one task as a card with its name, state, times and tags. The pressable that opens the task
 * lies behind the content as a sibling, so the content has to let touches through to it. Only the
 * tag that opens the archive takes presses of its own, and it is a plain label when `_formatKey`
 * is 'student'.
 */
import { memo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, behindContent, CustomPressable, Desc, Label, LinkTag, MainTitle, StateTag } from '#/components';
import { formatDate } from '#/domain/dates';
import type { Task } from '#/domain/records';
import { getProcessColor } from '#/domain/taskList';

const formatTime = (time?: string) => formatDate(time, 'YYYY/MM/DD HH:mm:ss');

type TaskListItemProps = {
  /**
   * Computed by the list and passed as text: the memoized card then renders again when the text
   * changes, not whenever the clock moves on.
   */
  item: Task;
  /** the current result of `getProcessState` */
  state?: string;
  /**
   * Both callbacks should keep their identity between renders, or `memo` saves nothing.
   */
  onPress: (task: Task) => void;
  showTaskArchive: (task: Task) => void;
};

/** A task in a list. */
export const TaskListItem = memo(function TaskListItem({ item, state, onPress, showTaskArchive }: TaskListItemProps) {
  const { name = '', created_at, start_time, end_time, _assignTypeText = '', _taskTypeText = '', _formatKey } = item;
  // The pressable does not contain the card's content, so its own pressed style could not dim it;
  // this state lets the whole card fade.
  const [pressed, setPressed] = useState(false);
  return (
    <View style={[styles.card, pressed && styles.pressed]}>
      <CustomPressable
        style={behindContent}
        aria-label={name}
        onPress={() => onPress(item)}
        onPressIn={() => setPressed(true)}
        onPressOut={() => setPressed(false)}
      />
      <View style={styles.head}>
        <MainTitle title={name} numberOfLines={1} emptyHide={false} style={styles.name} />
        {state && <StateTag text={state} color={getProcessColor(state)} />}
        <AppIcon.right size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />
      </View>
      <Fact name="发布时间:" value={formatTime(created_at)} />
      <Fact name="起止时间:" value={`${formatTime(start_time)}-${formatTime(end_time)}`} />
      <View style={styles.tags}>
        {_assignTypeText !== '' && <Label text={_assignTypeText} />}
        {_taskTypeText !== '' &&
          (_formatKey === 'student' ? (
            <Label text={_taskTypeText} />
          ) : (
            <LinkTag text={_taskTypeText} onPress={() => showTaskArchive(item)} />
          ))}
      </View>
    </View>
  );
});

const Fact = ({ name, value }: { name: string; value: string }) => (
  <View style={styles.fact}>
    <Desc text={name} style={styles.small} />
    <Desc text={value} style={[styles.small, styles.value]} />
  </View>
);

/**
 * 'none' lets touches on the head and facts fall through to the pressable; 'box-none' does so for
 * the gaps between the tags, but leaves the tags themselves pressable.
 */
const styles = StyleSheet.create({
  card: { padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  pressed: { opacity: 0.6 },
  head: { ...baseStyles.row_vc, pointerEvents: 'none', gap: 12, marginBottom: 4 },
  name: { flex: 1 },
  fact: { flexDirection: 'row', pointerEvents: 'none' },
  small: { fontSize: 12 },
  value: { flexShrink: 1, color: colors.LIGHTBLACK },
  tags: { ...baseStyles.row_vc, pointerEvents: 'box-none', gap: 6, marginTop: 8 },
});
