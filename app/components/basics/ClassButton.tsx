import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from './Button';

const MAIN_SIZE = { height: 56, fontSize: 20 };
const GHOST_SIZE = { height: 48, fontSize: 18 };

/**
 * The large button of a live-class page; `ghost` is for leaving. It replaces the previous button in the same place, so
 * it ignores taps at first.
 */
export const ClassButton = ({
  type = BUTTON_TYPE.CLASS,
  ghost = false,
  textStyle,
  style,
  ...rest
}: ComponentProps<typeof Button>) => (
  <Button
    type={type}
    ghost={ghost}
    size={ghost ? GHOST_SIZE : MAIN_SIZE}
    round={sizes.MiddleRadius}
    textStyle={[styles.text, !ghost && styles.shadow, textStyle]}
    style={[styles.place, ghost && styles.away, style]}
    ignoresEarlyTaps={rest.text}
    {...rest}
  />
);

const styles = StyleSheet.create({
  place: { marginHorizontal: sizes.WarpRowDistance, marginBottom: 24 },
  away: { alignSelf: 'center', width: 200 },
  text: { fontWeight: 'bold' },
  // White on the light green of the class is weak.
  shadow: { textShadowColor: `${colors.DARK}80`, textShadowOffset: { width: 0, height: 1 }, textShadowRadius: 2 },
});
