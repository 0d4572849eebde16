import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from './Button';

const MAIN = { height: 56, fontSize: 20 };
const AWAY = { height: 48, fontSize: 18 };

/**
 * The one large button of a page of the live class. The outlined one leads away, and is never the loudest. Each stands where
 * the one before lay.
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
    size={ghost ? AWAY : MAIN}
    round={sizes.MiddleRadius}
    textStyle={[styles.text, !ghost && styles.shadow, textStyle]}
    style={[styles.place, ghost && styles.away, style]}
    arrival={rest.text}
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
