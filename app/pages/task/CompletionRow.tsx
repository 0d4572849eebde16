/*
 * Turns one archive row into a line with a coloured state, and adds the class, the time watched
 * and the time of finishing where the row has them.
 */
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { Desc, Label, Row, StateTag } from '#/components';
import { formatDate } from '#/domain/dates';
import type { ArchiveRow } from '#/domain/taskArchive';
import { FINISHED } from '#/domain/tasks';

type CompletionRowProps = { item: ArchiveRow; showClass?: boolean; onPress?: () => void };

/** Whether a student or a group has finished a task. */
export function CompletionRow({ item, showClass = false, onPress }: CompletionRowProps) {
  const { name, class_name, finish, finish_time, watched_duration } = item;
  // Any value other than FINISHED counts as unfinished, a missing one included.
  const [text, color] = finish === FINISHED ? ['已完成', colors.BLUE] : ['未完成', colors.RED];
  // The duration is compared with undefined so that 0 still shows, as 0.00s; 12.5 becomes 12.50s.
  return (
    <Row
      title={name}
      mark={showClass && class_name && <Label text={class_name} tinted />}
      state={<StateTag text={text} color={color} />}
      onPress={onPress}
    >
      {watched_duration !== undefined && <Desc text={`观看时长: ${watched_duration.toFixed(2)}s`} />}
      {finish_time && <Desc text={formatDate(finish_time, 'YYYY-MM-DD HH:mm:ss')} style={styles.time} />}
    </Row>
  );
}

const styles = StyleSheet.create({ time: { marginLeft: 'auto' } });
