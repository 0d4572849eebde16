/*
 * Shows a keypad in a bottom sheet, which the parent opens and closes through a ref. Each opening
 * draws a new order of the digits, and that order is also the open state. Pressed keys go straight
 * to the parent's callbacks, and nothing entered is stored here.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { CustomPressable } from '../basics/CustomPressable';
import { Sheet } from './Sheet';

export type CustomKeyboardModalRef = { showModel(): void; closeModal(): void };

type CustomKeyboardModalProps = {
  onSelect: (key: number | 'X') => void;
  onDelete: () => void;
  showX?: boolean;
  onClose?: () => void;
  ref?: Ref<CustomKeyboardModalRef>;
};

/** Shuffles the digits, so that nobody can read a code from the finger's movements. */
function shuffledDigits() {
  const digits = Array.from({ length: 10 }, (_, digit) => digit);
  for (let last = 9; last > 0; last--) {
    // Picks from the places up to and including the last, so a digit may also stay where it is. A
    // random 0.35 with last 9 gives 3, which swaps places 3 and 9; place 9 is then final.
    const other = Math.floor(Math.random() * (last + 1));
    [digits[last], digits[other]] = [digits[other] as number, digits[last] as number];
  }
  return digits;
}

/** A keypad at the bottom of the screen. The parent keeps the entered text. */
export function CustomKeyboardModal({ onSelect, onDelete, showX = true, onClose, ref }: CustomKeyboardModalProps) {
  // Undefined while the keypad is closed.
  const [order, setOrder] = useState<number[]>();
  const closeModal = () => {
    // Runs for a close by the sheet as well as for one by the parent through the ref.
    onClose?.();
    setOrder(undefined);
  };
  // Without a dependency list the handle is renewed on every render, so closeModal calls the
  // latest onClose.
  useImperativeHandle(ref, () => ({ showModel: () => setOrder(shuffledDigits()), closeModal }));

  const digits = (order ?? []).map((digit) => ({ text: String(digit), press: () => onSelect(digit) }));
  // Three keys fill a row: nine digits, then X, the tenth digit and delete. Without X a blank
  // takes its place, or the tenth digit would slip to the left.
  const keys = [
    ...digits.slice(0, 9),
    showX ? { text: 'X', press: () => onSelect('X') } : undefined,
    ...digits.slice(9),
    { text: '删除', press: onDelete },
  ];
  return (
    <Sheet open={Boolean(order)} onClose={closeModal} dim={false} label="数字键盘" style={styles.panel}>
      <View style={styles.keys}>
        {keys.map((key) =>
          key ? (
            <CustomPressable allowsRapidTaps key={key.text} style={styles.key} onPress={key.press}>
              <Text style={[styles.text, key.text === '删除' && styles.small]}>{key.text}</Text>
            </CustomPressable>
          ) : (
            <View key="blank" style={styles.key} />
          ),
        )}
      </View>
    </Sheet>
  );
}

/**
 * The height of 280 is four rows of 70, so it has to change along with the height of a key or the
 * number of rows.
 */
const styles = StyleSheet.create({
  panel: { borderTopLeftRadius: 0, borderTopRightRadius: 0 },
  keys: { flexDirection: 'row', flexWrap: 'wrap', height: 280 },
  key: {
    ...baseStyles.row_hc_vc,
    width: '33.333%',
    height: 70,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderRightWidth: StyleSheet.hairlineWidth,
    borderColor: colors.GREEN,
  },
  text: { fontSize: 24, lineHeight: 70, color: colors.BLACK },
  small: { fontSize: 18 },
});
