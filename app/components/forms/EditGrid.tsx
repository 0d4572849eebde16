import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from '../basics/Button';

type EditGridProps = {
  isEdit?: boolean;
  onSava?: () => void;
  onCancel?: () => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

const SIZE = { height: 32, fontSize: sizes.TitleFont };

/** Frames a section whose values have changed, and offers to keep them. */
export const EditGrid = ({ isEdit = false, onSava, onCancel, style, children }: EditGridProps) => (
  <View style={[isEdit && styles.frame, style]}>
    {children}
    {isEdit && (
      <View style={styles.bar}>
        <Button text="保存" type={BUTTON_TYPE.YELLOW} size={SIZE} style={styles.button} onPress={onSava} />
        <Button text="取消" type={BUTTON_TYPE.GRAY} ghost size={SIZE} style={styles.button} onPress={onCancel} />
      </View>
    )}
  </View>
);

const styles = StyleSheet.create({
  frame: { margin: 5, borderWidth: 1, borderColor: colors.BLUE },
  bar: {
    ...baseStyles.row_vc,
    justifyContent: 'flex-end',
    gap: sizes.WarpInItemLineDistance,
    padding: 8,
    backgroundColor: colors.LIGHTBLUE,
  },
  button: { width: 60 },
});
