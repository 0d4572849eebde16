import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from './Button';

type HeaderTextProps = { text: string; color?: string; busy?: boolean; onPress: () => void };

/** A text button for a page's header. */
export const HeaderText = ({ color = colors.BLUE, ...rest }: HeaderTextProps) => (
  <Button type={BUTTON_TYPE.CLEAR} size={SIZE} hitSlop={SLOP} textStyle={{ color }} {...rest} />
);

const SIZE = { height: 44, fontSize: sizes.TitleFont };
/** Two characters alone are too narrow for a finger. */
const SLOP = { left: 8, right: 8 };
