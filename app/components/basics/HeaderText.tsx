import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from './Button';

/** A page's action in its header, in words. */
export const HeaderText = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <Button text={text} type={BUTTON_TYPE.CLEAR} size={SIZE} textStyle={styles.text} onPress={onPress} />
);

const SIZE = { height: 44, fontSize: sizes.TitleFont };
const styles = StyleSheet.create({ text: { color: colors.BLUE } });
