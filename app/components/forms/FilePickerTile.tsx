/*
 * Provides the parts that the file and picture pickers share: a dashed tile and a round delete
 * button. The tile has two forms, chosen by its children alone: a pressable box with a plus sign,
 * or a plain box around the content.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable } from '../basics/CustomPressable';
import { IconButton } from '../basics/IconButton';
import { Title } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';

/** A dashed box that lets the user pick a file; with children it shows the picked one. */
export const FilePickerTile = ({
  text,
  onPress,
  children,
}: {
  /**
   * Ignored, like `onPress`, once there are children.
   */
  text?: string;
  onPress?: () => void;
  /**
   * Falsy children such as `false` count as none, so callers can write `attached && <Icon />` and
   * get the add button until a file is there.
   */
  children?: ReactNode;
}) =>
  children ? (
    <View style={styles.box}>{children}</View>
  ) : (
    <CustomPressable style={styles.box} onPress={onPress}>
      <AppIcon.add size={sizes.BigMoreIcon} color={colors.PLACEHOLDER} />
      <Title title={text} style={styles.text} />
    </CustomPressable>
  );

/**
 * Exported so that a caller can shift the button by half its size. Together with the `hitSlop` of
 * 9 on each side, the touch area measures 26 + 18 = 44.
 */
export const DELETE_BUTTON_SIZE = 26;

/** A red delete button. Its white background keeps it visible on any picture. */
export const DeleteButton = ({ onPress }: { onPress: () => void }) => (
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
    width: DELETE_BUTTON_SIZE,
    height: DELETE_BUTTON_SIZE,
    borderWidth: 1,
    borderRadius: DELETE_BUTTON_SIZE / 2,
    borderColor: colors.GRAY,
    backgroundColor: colors.WHITE,
  },
});
