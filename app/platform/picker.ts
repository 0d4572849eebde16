import * as DocumentPicker from 'expo-document-picker';
import * as ImagePicker from 'expo-image-picker';

/** A file that the user picked. `uri` is its local address, `file` a browser's own handle on it. */
export type PickedFile = {
  uri: string;
  name: string;
  type: string;
  size: number;
  file?: File;
  /** how the device's album calls it */
  id?: string;
};
/** Nothing stands for a pick that the device could not answer. */
export type Pick = PickedFile | 'cancelled' | undefined;

const lastPart = (uri: string) => uri.split('/').at(-1) ?? '';

const MEDIA = { photo: ['images'], video: ['videos'], any: ['images', 'videos'] } satisfies Record<
  string,
  ImagePicker.MediaType[]
>;
export type Media = keyof typeof MEDIA;
const NO_PICK: ImagePicker.ImagePickerResult = { canceled: true, assets: null };

/** An album that can't be opened is left as if the user had changed their mind. */
export async function pickFromAlbum(media: Media): Promise<Pick> {
  const { assets } = await ImagePicker.launchImageLibraryAsync({ mediaTypes: MEDIA[media] }).catch(() => NO_PICK);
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

/** A file of any kind. */
export async function pickDocument(): Promise<Pick> {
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
