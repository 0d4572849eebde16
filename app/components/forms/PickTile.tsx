import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable } from '../basics/CustomPressable';
import { IconButton } from '../basics/IconButton';
import { Title } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';

/** A dashed box: pressed, it lets the user pick a file; with children it shows the one that was picked. */
export const PickTile = ({ text, onPress, children }: { text?: string; onPress?: () => void; children?: ReactNode }) =>
  children ? (
    <View style={styles.box}>{children}</View>
  ) : (
    <CustomPressable style={styles.box} onPress={onPress}>
      <AppIcon.add size={sizes.BigMoreIcon} color={colors.PLACEHOLDER} />
      <Title title={text} style={styles.text} />
    </CustomPressable>
  );

export const DELETE_MARK = 26;

/** A red cross, on a white disc so that it shows on any picture. */
export const DeleteMark = ({ onPress }: { onPress: () => void }) => (
  <IconButton
    icon="close"
    label="删除"
    size={sizes.MiddleIcon}
    color={colors.RED}
    hitSlop={9}
    style={styles.delete}
    onPress={onPress}
  />
);

const styles = StyleSheet.create({
  box: {
    ...baseStyles.column_hc_vc,
    width: 100,
    height: 100,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: colors.PLACEHOLDER,
  },
  text: { color: colors.PLACEHOLDER },
  delete: {
    ...baseStyles.row_hc_vc,
    width: DELETE_MARK,
    height: DELETE_MARK,
    borderWidth: 1,
    borderRadius: DELETE_MARK / 2,
    borderColor: colors.GRAY,
    backgroundColor: colors.WHITE,
  },
});
