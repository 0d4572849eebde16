/*
 * A link at the right edge that opens `SetPassword` and passes on its own title, so both carry the
 * same words; `hitSlop` accepts presses up to 12 points outside it.
 */
import { StyleSheet } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Title } from '#/components';
import { push } from '#/session/navigation';

export const ForgotPassword = ({ title }: { title: string }) => (
  <CustomPressable style={styles.row} hitSlop={12} onPress={() => push('SetPassword', { title })}>
    <Title title={title} style={styles.link} />
    <AppIcon.right size={sizes.MiddleIcon} color={colors.BLUE} />
  </CustomPressable>
);

const styles = StyleSheet.create({
  row: { ...baseStyles.row_vc, alignSelf: 'flex-end' },
  link: { color: colors.BLUE },
});
