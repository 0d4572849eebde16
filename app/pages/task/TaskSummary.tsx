/*
 * Draws a card with the period, publisher and progress of a task, and adds how it is marked and
 * how far the marking has come if it is a question set. It works from its props alone and loads
 * nothing.
 */
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Desc } from '#/components';
import { formatDate } from '#/domain/dates';
import { getMarkModeDesc } from '#/domain/tasks';
import { NodeType } from '#/domain/tree';

type TaskSummaryProps = {
  /** its period, and how it is marked */
  task: {
    /** the name of `type` on some servers */
    node_type?: number;
    /**
     * Read only if `node_type` is null or undefined; a `node_type` of 0 still takes precedence.
     */
    type?: number;
    start_time?: string;
    end_time?: string;
    mark_mode?: number;
    finish_check_count?: number;
    answer_submit_count?: number;
  };
  publisher?: string;
  finished: number;
  total: number;
};

const formatTime = (time?: string) => formatDate(time, 'YYYY/MM/DD HH:mm');

/** The progress of a task in a course. For question sets it includes the marking. */
export function TaskSummary({ task, publisher = '', finished, total }: TaskSummaryProps) {
  const isMarked = (task.node_type ?? task.type) === NodeType.questions;
  // Missing counts show as 0/0. The marking is measured against submitted answers, not against
  // `total`: with 20 students, 12 of them finished and submitted, and 5 answers marked, the card
  // shows 12/20 and 5/12.
  const { finish_check_count = 0, answer_submit_count = 0 } = task;
  return (
    <View style={styles.card}>
      <Desc text={`${isMarked ? '答题' : ''}起止时间:${formatTime(task.start_time)}-${formatTime(task.end_time)}`} />
      <View style={styles.facts}>
        <Desc text={`发布者:${publisher}`} numberOfLines={1} style={styles.fact} />
        {isMarked && <Desc text={`批阅方式: ${getMarkModeDesc(task.mark_mode)}`} style={styles.fact} />}
        <Desc text={`完成数量: ${finished}/${total}`} style={styles.fact} />
        {isMarked && <Desc text={`批改数量: ${finish_check_count}/${answer_submit_count}`} style={styles.fact} />}
      </View>
    </View>
  );
}

/**
 * At half the width each, the four facts of a question set fill two lines, and the two facts of
 * other tasks fill one.
 */
const styles = StyleSheet.create({
  card: { gap: 4, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  // Two per line.
  facts: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 4 },
  fact: { width: '50%', paddingRight: 8 },
});
