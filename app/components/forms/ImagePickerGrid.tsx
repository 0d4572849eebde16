/*
 * Shows the parent's pictures as a row of thumbnails, and lets the user view, delete and add them.
 * Adding goes through the count check, the album, the type and size checks, and then the upload,
 * which ends by handing the stored file and its URL to `onUpload`. The component never changes the
 * list itself, so a picture appears or disappears when the parent passes a new one. A counter of
 * running uploads feeds both the count check and `onBusy`.
 */
import { useRef } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { sizes } from '#/assets/theme';
import { checkShowable } from '#/feedback/pickFile';
import { toast_fail, toast_info, toast_success } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import { storedFileAddress } from '#/flows/download';
import { type StoredFile, uploadFileToOss } from '#/net/upload';
import { randomUuid } from '#/platform/ids';
import { type Media, type PickedFile, pickFromAlbum } from '#/platform/picker';
import { CustomPressable } from '../basics/CustomPressable';
import { Desc } from '../basics/Text';
import { ImageShowModal, type ImageShowModalRef } from '../dialogs/ImageShowModal';
import { useLatestCallback } from '../hooks/useLatestCallback';
import { CustomFastImage } from '../pictures/CustomFastImage';
import { DELETE_BUTTON_SIZE, DeleteButton, FilePickerTile } from './FilePickerTile';

/**
 * Without an `id`, the index in the list serves as the key.
 */
type Picture = { id?: string; url?: string };
type ImagePickerGridProps<P extends Picture> = {
  selectImages?: P[];
  /** no deleting, no adding */
  disabled?: boolean;
  type?: Media;
  /** maximum number of pictures; with 0 none can be added */
  maxNum?: number;
  /** in megabytes; a picture must be smaller. With null only the server limits it. */
  fileLimit?: number | null;
  /**
   * Called once the file is stored and its URL is known; a failure at either step gives just a
   * toast.
   */
  onUpload?: (picture: StoredFile & { url: string }) => void;
  onDelete?: (picture: P) => void;
  /** Called when uploads start and end: a form that is sent meanwhile would lack the pictures. */
  onBusy?: (busy: boolean) => void;
  style?: StyleProp<ViewStyle>;
};

/** A few pictures in a form. Each is uploaded when it is picked; the parent keeps the list. */
export function ImagePickerGrid<P extends Picture>({
  selectImages = [],
  disabled = false,
  type = 'photo',
  maxNum = 0,
  fileLimit = 10,
  onUpload = () => {},
  onDelete = () => {},
  onBusy = () => {},
  style,
}: ImagePickerGridProps<P>) {
  const viewer = useRef<ImageShowModalRef>(null);
  // The parent's list may change during an upload.
  const notifyUploaded = useLatestCallback(onUpload);
  // A ref, so that uploads started in different renders share one count, and reading it gives the
  // current number.
  const pendingUploads = useRef(0);

  const upload = async (picked: PickedFile) => {
    const stored = await uploadFileToOss(picked.id ?? randomUuid(), picked);
    // The URL is asked for only after a successful upload, so one check of `url` covers the
    // failure of both steps.
    const url = stored?.success && (await storedFileAddress(stored.data.id));
    if (!url) return toast_fail('上传图片失败');
    notifyUploaded({ ...stored.data, url });
    toast_success('上传图片成功');
  };
  const add = async () => {
    // Checked before the album opens. Running uploads aren't in `selectImages` yet: with a maximum
    // of 2, one picture and one upload already give 1 + 1 >= 2.
    if (selectImages.length + pendingUploads.current >= maxNum) return toast_info(`上传图片最多${maxNum}张`);
    const picked = await pickFromAlbum(type);
    if (!picked || picked === 'cancelled' || !checkShowable(picked)) return;
    // The limit itself is refused: for 10 that is 10485760 bytes, and one byte less passes.
    if (fileLimit !== null && picked.size >= fileLimit * 1024 * 1024)
      return toast_fail(`上传文件大小限制为${fileLimit}M`);
    // Counted only after every early return, so each increment is paired with the decrement in
    // `finally`, which runs even if the upload throws.
    pendingUploads.current++;
    onBusy(true);
    await whileUploading(picked.name, () => upload(picked)).finally(() => {
      pendingUploads.current--;
      // With two uploads running, the end of the first still reports true, and only the last
      // reports false.
      onBusy(pendingUploads.current > 0);
    });
  };

  // Leaves running uploads out, so the tile stays visible during them and `add` answers with a
  // toast when the maximum is reached.
  const canAdd = !disabled && selectImages.length < maxNum;
  return (
    <View style={style}>
      {canAdd && <FilePickerTile text="上传图片" onPress={() => void add()} />}
      {canAdd && maxNum > 1 && <Desc text={`*最多${maxNum}张小于5M的png/jpg格式图片`} style={styles.note} />}
      <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
        {selectImages.map((picture, index) => (
          <View key={picture.id ?? index} style={styles.picture}>
            <CustomPressable
              onPress={() => viewer.current?.show({ index, images: selectImages })}
              aria-label={`查看图片${index + 1}`}
            >
              <CustomFastImage uri={picture.url} resizeMode="cover" style={styles.thumbnail} />
            </CustomPressable>
            {!disabled && (
              <View style={styles.delete}>
                <DeleteButton onPress={() => onDelete(picture)} />
              </View>
            )}
          </View>
        ))}
      </ScrollView>
      <ImageShowModal ref={viewer} />
    </View>
  );
}

/**
 * The negative margin pulls the delete button up by 13, half its height, so that it straddles the
 * lower edge of the thumbnail.
 */
const styles = StyleSheet.create({
  note: { marginTop: sizes.WarpInTextLineDistance },
  row: { gap: sizes.WarpInRowDistance, paddingVertical: sizes.WarpInItemLineDistance },
  picture: { alignItems: 'center' },
  thumbnail: { width: 100, height: 100, borderRadius: sizes.SmallRadius },
  delete: { marginTop: -DELETE_BUTTON_SIZE / 2 },
});
