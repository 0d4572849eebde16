/*
 * Collects a check-in code of six digits and passes it on as soon as the last one is entered,
 * without a confirming button. The keypad on the screen and a hardware keyboard both end in `type`
 * and `erase`, which change the one `code` string that the boxes display.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  CustomKeyboardModal,
  type CustomKeyboardModalRef,
  CustomPressable,
  MainTitle,
  useLatestCallback,
} from '#/components';
import { onKey } from '#/platform/keys';
import { DarkLayer } from './DarkLayer';

/**
 * These are the positions of the boxes, not the digits allowed. The length of the list also sets
 * the length of the code.
 */
const DIGITS = [0, 1, 2, 3, 4, 5];

type CheckInCodeEntryProps = {
  /** with all six digits */
  onCode: (code: string) => void;
  onClose: () => void;
};

/** The student types the code that the teacher shows. */
export function CheckInCodeEntry({ onCode, onClose }: CheckInCodeEntryProps) {
  const [code, setCode] = useState('');
  const keypad = useRef<CustomKeyboardModalRef>(null);
  // Works with `next` because `code` keeps its old value until the next render: `12345` and a 6
  // give `123456`, which goes to `onCode` at once. Further keys are ignored until something is
  // erased.
  const type = (key: number | 'X') => {
    if (code.length === DIGITS.length) return;
    const next = `${code}${key}`;
    setCode(next);
    if (next.length === DIGITS.length) onCode(next);
  };
  const erase = () => setCode(code.slice(0, -1));
  // The pattern accepts exactly one digit, so key names such as `F1` do nothing.
  const press = useLatestCallback((key: string) => {
    if (/^\d$/.test(key)) type(Number(key));
    else if (key === 'Backspace') erase();
  });
  // The arrow returns the result of `onKey`, which React then uses as the cleanup of the
  // subscription.
  useEffect(() => onKey(press), [press]);
  // The box at `code.length` is highlighted as the next one; with six digits no index matches.
  return (
    <DarkLayer label="输入签到码" onClose={onClose}>
      <View style={styles.page}>
        <MainTitle title="输入签到码" style={styles.title} />
        <CustomPressable style={styles.boxes} aria-label={`签到码 ${code}`} onPress={() => keypad.current?.showModel()}>
          {DIGITS.map((index) => (
            <View key={index} style={[styles.box, index === code.length && styles.next]}>
              <Text style={styles.digit}>{code[index]}</Text>
            </View>
          ))}
        </CustomPressable>
        <CustomKeyboardModal ref={keypad} showX={false} onSelect={type} onDelete={erase} />
      </View>
    </DarkLayer>
  );
}

const styles = StyleSheet.create({
  // The keypad comes up below the boxes.
  page: { ...baseStyles.column_hc, flex: 1, gap: 32, paddingTop: '48%' },
  title: { fontSize: 24, lineHeight: 32, color: colors.WHITE },
  boxes: { flexDirection: 'row', gap: 12 },
  box: {
    ...baseStyles.row_hc_vc,
    width: 40,
    height: 40,
    borderWidth: 1,
    borderRadius: sizes.SmallRadius,
    borderColor: colors.WHITE,
  },
  next: { borderWidth: 2, borderColor: colors.MIDDLEGREEN },
  digit: { fontSize: 20, fontWeight: 'bold', color: colors.WHITE },
});
