import { toast_fail } from '#/feedback/toast';
import { pickFromAlbum } from '#/platform/picker';
import { scanPicture } from '#/platform/scanPicture';
import { cameraAlbumDialog } from './notices';

export const toastUnreadable = () => toast_fail('识别失败');

/** Lets the user pick a picture of a code, and passes on its text. */
export const scanFromAlbum = (onRead: (text: string) => void) =>
  cameraAlbumDialog(async () => {
    const picked = await pickFromAlbum('photo');
    if (picked === 'cancelled') return;
    const text = picked && (await scanPicture(picked.uri));
    if (text) onRead(text);
    else toastUnreadable();
  });
