import { toast_fail } from '#/feedback/toast';
import { pickFromAlbum } from '#/platform/picker';
import { scanPicture } from '#/platform/scanPicture';
import { cameraAlbumDialog } from './notices';

export const tellUnreadable = () => toast_fail('识别失败');

/** Lets the user pick a picture with a code, and goes on with the text of that. */
export const scanFromAlbum = (onRead: (text: string) => void) =>
  cameraAlbumDialog(async () => {
    const picked = await pickFromAlbum('photo');
    if (picked === 'cancelled') return;
    const text = picked && (await scanPicture(picked.uri));
    if (text) onRead(text);
    else tellUnreadable();
  });
