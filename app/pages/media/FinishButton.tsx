/*
 * Draws a small round button that can be dragged within the screen; its words and colours follow
 * the state of the task, and a press is handed to the caller's `press`.
 */
import { StyleSheet, Text } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { CustomPressable, Draggable, useAppSize } from '#/components';
import type { Finishing } from './useFinishing';

/** The floating button with which a student finishes the task on a resource. */
export function FinishButton({ isFinished, isLate, press }: Finishing) {
  // The circle is 40 wide, so `width - 60` leaves 20 free at the right, and `height - 80` leaves
  // 40 at the bottom.
  const { width, height } = useAppSize();
  // A late finish reads 已完成（补交）. One in time has an empty second part, so its line is left out.
  const [first, second] = isFinished ? ['已完成', isLate ? '（补交）' : ''] : ['点我', '完成任务'];
  const color = isFinished ? colors.WHITE : colors.LIGHTBLACK;
  return (
    // Moves back to the corner when the phone is rotated.
    <Draggable key={width} left={width - 60} top={height - 80} minX={20} maxX={width - 60} minY={20} maxY={height - 80}>
      <CustomPressable
        aria-label={`${first}${second}`}
        hitSlop={4}
        style={[styles.circle, isFinished && styles.finished]}
        onPress={press}
      >
        <Text style={[styles.text, { color }]}>{first}</Text>
        {second !== '' && <Text style={[styles.text, { color }]}>{second}</Text>}
      </CustomPressable>
    </Draggable>
  );
}

const styles = StyleSheet.create({
  circle: {
    ...baseStyles.column_hc_vc,
    width: 40,
    height: 40,
    borderRadius: 20,
    backgroundColor: colors.YELLOW,
    boxShadow: '0 1px 4px rgba(0, 0, 0, 0.3)',
  },
  finished: { backgroundColor: colors.GREEN },
  text: { fontSize: 9, lineHeight: 12 },
});
