/*
 * Draws one check-in as a time, a marker and a card with a button. The row decides nothing about
 * the check-in itself: it reads whether it is running to name the button, and passes presses to
 * its two callbacks.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, MainTitle, Row, Rows } from '#/components';
import { isRunning } from '#/domain/checkIns';
import { formatDate } from '#/domain/dates';
import type { CheckIn } from '#/domain/records';

type CheckInRowProps = {
  /**
   * While this one is running the button offers "签到", afterwards "补签" for those who missed it.
   */
  checkIn: CheckIn;
  /** its number on that day, from 1 */
  number: number;
  /** another check-in is running */
  isBarred: boolean;
  /**
   * Called by the button, even when `isBarred` is set: that flag changes only the button's look,
   * so the caller must handle a press in that state.
   */
  onOpen: () => void;
  /**
   * Called by the row of the card, apart from its button.
   */
  onPress: () => void;
};

/** A check-in in the timeline of its day. */
export const CheckInRow = ({ checkIn, number, isBarred, onOpen, onPress }: CheckInRowProps) => (
  <View style={styles.row}>
    <View style={styles.marker}>
      <View style={styles.dot} />
      <View style={styles.line} />
      <View style={styles.dot} />
    </View>
    <MainTitle title={formatDate(checkIn.created_at, 'HH:mm')} style={styles.time} />
    <Rows style={styles.card}>
      <Row
        title={`第${number}次签到`}
        control={
          <Button
            text={isRunning(checkIn) ? '签到' : '补签'}
            type={isBarred ? BUTTON_TYPE.DEFAULT : BUTTON_TYPE.YELLOW}
            size={SMALL}
            style={styles.button}
            onPress={onOpen}
          />
        }
        onPress={onPress}
      />
    </Rows>
  </View>
);

const SMALL = { height: 32, fontSize: sizes.TitleFont };
/**
 * The marker stretches to the height of the row, which gives the line between the two dots its
 * length.
 */
const styles = StyleSheet.create({
  row: { ...baseStyles.row_vc, gap: 12 },
  marker: { ...baseStyles.column_hc, alignSelf: 'stretch', paddingVertical: 6 },
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: colors.BLUE },
  line: { flex: 1, width: 1, backgroundColor: colors.MIDDLEBLUE },
  time: { flexShrink: 0, minWidth: 52, fontVariant: ['tabular-nums'], color: colors.BLUE },
  card: { flex: 1 },
  button: { width: 64 },
});
