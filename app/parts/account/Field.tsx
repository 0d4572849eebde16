import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { IconName } from '#/assets/icons';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon } from '#/components/AppIcon';

type FieldProps = { icon: IconName; filled?: boolean; children: ReactNode };

/** The frame that the account forms' fields share: a picture at the left, one height, one border. */
export function Field({ icon, filled = false, children }: FieldProps) {
  const Icon = AppIcon[icon];
  return (
    <View style={[styles.row, filled && styles.filled]}>
      <Icon size={sizes.BigIcon} color={colors.BLUE} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    ...baseStyles.row_vc,
    height: 46,
    paddingHorizontal: sizes.WarpInRowDistance,
    borderWidth: 1,
    borderColor: colors.LimitGRAY,
    borderRadius: sizes.SmallRadius,
    backgroundColor: colors.WHITE,
  },
  filled: { backgroundColor: colors.LIGHTGRAY },
});
