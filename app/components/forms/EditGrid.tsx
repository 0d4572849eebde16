import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from '../basics/Button';

type EditBarProps = {
  onSava?: () => void;
  onCancel?: () => void;
  /** the changes are being saved */
  busy?: boolean;
};
type EditGridProps = EditBarProps & {
  isEdit?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

const SIZE = { height: 32, fontSize: sizes.TitleFont };

/** Buttons to save or cancel the changes above. */
export const EditBar = ({ onSava, onCancel, busy = false }: EditBarProps) => (
  <View style={styles.bar}>
    <Button text="保存" type={BUTTON_TYPE.YELLOW} size={SIZE} busy={busy} style={styles.button} onPress={onSava} />
    <Button text="取消" type={BUTTON_TYPE.SECONDARY} ghost size={SIZE} style={styles.button} onPress={onCancel} />
  </View>
);

/** Frames a section that has unsaved changes, and shows an `EditBar`. */
export const EditGrid = ({ isEdit = false, style, children, ...bar }: EditGridProps) => (
  <View style={[styles.grid, isEdit && styles.frame, style]}>
    {children}
    {isEdit && <EditBar {...bar} />}
  </View>
);

const styles = StyleSheet.create({
  grid: { borderRadius: sizes.MiddleRadius, overflow: 'hidden' },
  // The negative margin keeps the content from moving when the border appears.
  frame: { margin: -1, borderWidth: 1, borderColor: colors.BLUE },
  bar: {
    ...baseStyles.row_vc,
    justifyContent: 'flex-end',
    gap: sizes.WarpInItemLineDistance,
    padding: 8,
    backgroundColor: colors.LIGHTBLUE,
  },
  button: { width: 60 },
});
