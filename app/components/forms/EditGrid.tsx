import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button } from '../basics/Button';

type EditBarProps = {
  onSava?: () => void;
  onCancel?: () => void;
  /** the changes are on their way */
  busy?: boolean;
};
type EditGridProps = EditBarProps & {
  isEdit?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

const SIZE = { height: 32, fontSize: sizes.TitleFont };

/** Offers to keep what has changed above it. */
export const EditBar = ({ onSava, onCancel, busy = false }: EditBarProps) => (
  <View style={styles.bar}>
    <Button text="保存" type={BUTTON_TYPE.YELLOW} size={SIZE} busy={busy} style={styles.button} onPress={onSava} />
    <Button text="取消" type={BUTTON_TYPE.QUIET} ghost size={SIZE} style={styles.button} onPress={onCancel} />
  </View>
);

/** Frames a section whose values have changed, and offers to keep them. */
export const EditGrid = ({ isEdit = false, style, children, ...bar }: EditGridProps) => (
  <View style={[styles.grid, isEdit && styles.frame, style]}>
    {children}
    {isEdit && <EditBar {...bar} />}
  </View>
);

const styles = StyleSheet.create({
  grid: { borderRadius: sizes.MiddleRadius, overflow: 'hidden' },
  // Lies around the section, so that nothing in it moves.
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
