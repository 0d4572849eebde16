/*
 * Shows a bar with a checkbox that lets students raise their hands, a button that picks one at
 * random and a button that ends the round. It keeps no state: the checkbox mirrors `isOpen`, and
 * each press goes to a callback of the parent.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, CheckCircleItem, Title } from '#/components';

type RoundBarProps = {
  /** students may raise their hands */
  isOpen: boolean;
  /**
   * Gets the wanted state, not the present one; the tick changes when `isOpen` does.
   */
  onAllow: (isAllowed: boolean) => void;
  onPickAny: () => void;
  onStop: () => void;
};

/** What the teacher can do while hands are being raised. */
export const RoundBar = ({ isOpen, onAllow, onPickAny, onStop }: RoundBarProps) => (
  <View style={styles.bar}>
    <CheckCircleItem
      isCircle={false}
      size={22}
      color={colors.WHITE}
      checkColor={colors.MIDDLEGREEN}
      checked={isOpen}
      style={styles.control}
      onPress={onAllow}
    >
      <Title title="允许举手" style={styles.word} />
    </CheckCircleItem>
    <Button {...CLEAR} text="随机选" textStyle={styles.pick} onPress={onPickAny} />
    <Button {...CLEAR} text="停止举手" textStyle={styles.stop} onPress={onStop} />
  </View>
);

/**
 * The height of 56 equals that of the checkbox, so the three line up in one row. The bar has 72 as
 * its minimum height, not a fixed one, so it can grow if they wrap on a narrow screen.
 */
const CLEAR = { type: BUTTON_TYPE.CLEAR, size: { height: 56, fontSize: 18 }, ignoresEarlyTaps: true };
const styles = StyleSheet.create({
  bar: {
    ...baseStyles.row_hsb_vc,
    flexWrap: 'wrap',
    alignContent: 'center',
    minHeight: 72,
    paddingHorizontal: sizes.WarpRowDistance + 8,
    borderTopWidth: 1,
    borderColor: colors.DARKBLUE,
  },
  control: { height: 56 },
  word: { fontSize: sizes.MainTitleFont, color: colors.WHITE },
  pick: { fontWeight: 'bold', color: colors.MIDDLEGREEN },
  stop: { fontWeight: 'bold', color: colors.RED },
});
