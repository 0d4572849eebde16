import { StyleSheet, Text, View } from 'react-native';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon } from '../pictures/AppIcon';
import { browserOnly } from './browserOnly';
import { CustomPressable } from './CustomPressable';

type RoundButtonProps = {
  /** shown in two lines of equal length, unless there is an icon */
  text: string;
  icon?: IconName;
  onPress: () => void;
};

/** The round button at the bottom of a live class. With text, it overlaps the card above. */
export function RoundButton({ text, icon, onPress }: RoundButtonProps) {
  const Icon = icon && AppIcon[icon];
  if (Icon) {
    return (
      <CustomPressable style={[styles.disc, styles.sign]} aria-label={text} onPress={onPress}>
        <Icon size={36} color={colors.DARK} />
      </CustomPressable>
    );
  }
  return (
    <View style={styles.socket}>
      <CustomPressable style={[styles.disc, styles.worded]} aria-label={text} onPress={onPress}>
        <Text style={styles.text}>{`${text.slice(0, text.length / 2)}\n${text.slice(text.length / 2)}`}</Text>
      </CustomPressable>
    </View>
  );
}

/** A circle that grows with its text, since browsers may enforce a minimum font size. */
export const circleWithText = (size: number) =>
  ({
    ...baseStyles.column_hc_vc,
    minWidth: size,
    minHeight: size,
    paddingHorizontal: size * 0.22,
    borderRadius: size,
    ...browserOnly({ aspectRatio: '1' }),
  }) as const;

const DISC_SIZE = 64;
const styles = StyleSheet.create({
  disc: { backgroundColor: colors.YELLOW, boxShadow: '0 2px 6px rgba(0, 0, 0, 0.25)' },
  sign: { ...baseStyles.row_hc_vc, width: DISC_SIZE, height: DISC_SIZE, borderRadius: DISC_SIZE / 2 },
  worded: { ...circleWithText(90), borderWidth: 4, borderColor: colors.WHITE },
  socket: { padding: 10, borderRadius: 110, backgroundColor: colors.BG },
  text: { fontSize: 18, lineHeight: 24, fontWeight: 'bold', textAlign: 'center', color: colors.DARK },
});
