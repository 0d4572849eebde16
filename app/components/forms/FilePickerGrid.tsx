import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { pickFile } from '#/feedback/pickFile';
import type { PickedFile } from '#/platform/picker';
import { AppIcon } from '../pictures/AppIcon';
import { DeleteMark, PickTile } from './PickTile';

type FilePickerGridProps = {
  /** the file that the owner has accepted */
  uploadFile?: Partial<PickedFile>;
  /** gets the file that was picked, or an empty record when the user takes it away */
  onChange?: (file: Partial<PickedFile>) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Attaches one file of any kind to a form. The owner uploads it. */
export const FilePickerGrid = memo(function FilePickerGrid({
  uploadFile = {},
  onChange = () => {},
  disabled = false,
  style,
}: FilePickerGridProps) {
  const attached = Boolean(uploadFile.uri);
  if (!attached && disabled) return null;
  return (
    <View style={[styles.box, style]}>
      <PickTile text="上传附件" onPress={() => pickFile('请选择文件途径', onChange)}>
        {attached && <AppIcon.folder size={sizes.BigMoreIcon} color={colors.BLUE} />}
      </PickTile>
      {attached && !disabled && <DeleteMark onPress={() => onChange({})} />}
    </View>
  );
});

const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, gap: sizes.PressableSlop, marginTop: sizes.WarpInItemLineDistance },
});
