import { StyleSheet, Text, View } from 'react-native';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon } from '../pictures/AppIcon';
import { CustomPressable } from './CustomPressable';

type RoundButtonProps = {
  /** what it does, in two lines unless it has an icon */
  text: string;
  icon?: IconName;
  onPress: () => void;
};

/** The round button at the lower edge of the live class. With words it bites into the card above it. */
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
      <CustomPressable style={[styles.disc, styles.worded]} onPress={onPress}>
        <Text style={styles.text}>{text}</Text>
      </CustomPressable>
    </View>
  );
}

const circle = (size: number) => ({ ...baseStyles.row_hc_vc, width: size, height: size, borderRadius: size / 2 });
const styles = StyleSheet.create({
  disc: { backgroundColor: colors.YELLOW, boxShadow: '0 2px 6px rgba(0, 0, 0, 0.25)' },
  sign: circle(64),
  worded: { ...circle(90), borderWidth: 4, borderColor: colors.WHITE },
  socket: { ...circle(110), backgroundColor: colors.BG },
  text: { width: 40, fontSize: 18, lineHeight: 24, fontWeight: 'bold', textAlign: 'center', color: colors.DARK },
});
