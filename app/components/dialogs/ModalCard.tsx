import type { ReactNode } from 'react';
import { Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from '../basics/Button';
import { LineSeparator } from '../basics/LineSeparator';
import { MainTitle } from '../basics/Text';
import { Layer } from './Layer';

type ModalCardProps = {
  title: string;
  onCancel: () => void;
  onSubmit: () => void;
  /** each button takes half of the card */
  wideButtons?: boolean;
  /** what was submitted is under way */
  busy?: boolean;
  children: ReactNode;
};

/**
 * A small form above the screen. It shows as long as it is mounted: a form that keeps what is entered in a component
 * around this card starts anew each time. Only its buttons close it, so that a slip of the finger loses nothing.
 */
export function ModalCard({ title, onCancel, onSubmit, wideButtons = false, busy, children }: ModalCardProps) {
  const screen = useWindowDimensions();
  const button = wideButtons ? styles.wide : styles.small;
  return (
    <Layer open onClose={Keyboard.dismiss} label={title}>
      <View style={[styles.card, { width: Math.min(screen.width - 40, 480) }]}>
        <MainTitle title={title} numberOfLines={1} style={styles.title} />
        <LineSeparator />
        {children}
        <View style={[styles.buttons, !wideButtons && styles.apart]}>
          <Button text="取消" type={BUTTON_TYPE.DEFAULT} ghost round={!wideButtons} style={button} onPress={onCancel} />
          <Button text="确定" round={!wideButtons} style={button} busy={busy} onPress={onSubmit} />
        </View>
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  title: { lineHeight: 40, paddingHorizontal: 12, textAlign: 'center' },
  buttons: { flexDirection: 'row' },
  apart: { justifyContent: 'flex-end', gap: 12, padding: 16 },
  wide: { flex: 1, height: 45 },
  small: { width: 76, height: 36, borderColor: colors.LimitGRAY },
});
