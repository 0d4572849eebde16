import * as DocumentPicker from 'expo-document-picker';
import * as ImagePicker from 'expo-image-picker';

/** A file that the user picked. `uri` is its local address, `file` the browser's `File`. */
export type PickedFile = {
  uri: string;
  name: string;
  type: string;
  size: number;
  file?: File;
  /** its id in the device's album */
  id?: string;
};
/** `undefined`: the device can't provide the file. */
export type PickResult = PickedFile | 'cancelled' | undefined;

const lastPart = (uri: string) => uri.split('/').at(-1) ?? '';

const MEDIA = { photo: ['images'], video: ['videos'], any: ['images', 'videos'] } satisfies Record<
  string,
  ImagePicker.MediaType[]
>;
export type Media = keyof typeof MEDIA;
const NO_PICK: ImagePicker.ImagePickerResult = { canceled: true, assets: null };

function firstOf({ assets }: ImagePicker.ImagePickerResult): PickResult {
  if (!assets) return 'cancelled';
  const [asset] = assets;
  return (
    asset && {
      uri: asset.uri,
      name: asset.fileName || asset.file?.name || lastPart(asset.uri),
      type: asset.mimeType ?? '',
      size: asset.fileSize ?? asset.file?.size ?? 0,
      file: asset.file,
      id: asset.assetId ?? undefined,
    }
  );
}

/** An album that can't be opened counts as cancelled. */
export async function pickFromAlbum(media: Media) {
  const { Compatible, Current } = ImagePicker.UIImagePickerPreferredAssetRepresentationMode;
  const options = {
    mediaTypes: MEDIA[media],
    // Most browsers and phones can't show an iPhone's own format. Converting a video would take minutes.
    preferredAssetRepresentationMode: media === 'photo' ? Compatible : Current,
  };
  return firstOf(await ImagePicker.launchImageLibraryAsync(options).catch(() => NO_PICK));
}

/** Takes a picture with the camera; `undefined` without the permission. */
export async function takePicture() {
  const { granted } = await ImagePicker.requestCameraPermissionsAsync();
  if (!granted) return;
  return firstOf(await ImagePicker.launchCameraAsync({ mediaTypes: MEDIA.photo }).catch(() => NO_PICK));
}

/** A file of any kind. */
export async function pickDocument(): Promise<PickResult> {
  // Without `base64: false` a browser reads the whole file first.
  const { canceled, assets } = await DocumentPicker.getDocumentAsync({ base64: false });
  if (canceled) return 'cancelled';
  const [asset] = assets;
  return (
    asset && {
      uri: asset.uri,
      name: asset.name || lastPart(asset.uri),
      type: asset.mimeType ?? '',
      size: asset.size ?? 0,
      file: asset.file,
    }
  );
}
