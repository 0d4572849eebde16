import { memo } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { pickFile } from '#/feedback/pickFile';
import type { PickedFile } from '#/platform/picker';
import { Title } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';
import { DeleteButton, FilePickerTile } from './FilePickerTile';

type FilePickerGridProps = {
  /** the attached file */
  uploadFile?: Partial<PickedFile>;
  /** called with the picked file, or with an empty object when the user removes it */
  onChange?: (file: Partial<PickedFile>) => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Attaches one file of any type to a form. The parent uploads it. */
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
      <FilePickerTile text="上传附件" onPress={() => pickFile('请选择文件途径', onChange)}>
        {attached && <AppIcon.folder size={sizes.BigMoreIcon} color={colors.BLUE} />}
      </FilePickerTile>
      {attached && <Title title={uploadFile.name} numberOfLines={2} style={styles.name} />}
      {attached && !disabled && <DeleteButton onPress={() => onChange({})} />}
    </View>
  );
});

const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, gap: sizes.PressableSlop, marginTop: sizes.WarpInItemLineDistance },
  name: { flexShrink: 1 },
});
