import { memo } from 'react';
import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { showMenu } from '#/feedback/dialog';
import { toast_fail } from '#/feedback/toast';
import { type Pick, type PickedFile, pickDocument, pickFromAlbum } from '#/platform/picker';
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
  const take = (pick: Pick) => {
    if (pick === 'cancelled') return;
    if (pick) onChange(pick);
    else toast_fail('当前设备不支持该类文件的上传');
  };
  const fromFiles = () => void pickDocument().then(take, () => toast_fail('不支持上传资源'));
  const fromAlbum = () => void pickFromAlbum('any').then(take);
  const choose = () => {
    if (Platform.OS !== 'ios') return fromFiles();
    showMenu(
      [
        { text: 'iCloud', run: fromFiles },
        { text: '相册', run: fromAlbum },
      ],
      '请选择文件途径',
    );
  };

  const attached = Boolean(uploadFile.uri);
  if (!attached && disabled) return null;
  return (
    <View style={[styles.box, style]}>
      <PickTile text="上传附件" onPress={choose}>
        {attached && <AppIcon.folder size={sizes.BigMoreIcon} color={colors.BLUE} />}
      </PickTile>
      {attached && !disabled && <DeleteMark onPress={() => onChange({})} />}
    </View>
  );
});

const styles = StyleSheet.create({
  box: { ...baseStyles.row_vc, gap: sizes.PressableSlop, marginTop: sizes.WarpInItemLineDistance },
});
