import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { storage } from '#/platform/storage';

const CONFIRMED = '1';

/**
 * Explains a permission once on each device. `next` is called when the user has confirmed, or at once if they did so
 * before; `dismissed` if they only close the notice.
 */
const notice = (key: string, about: string) => async (next: () => void, dismissed?: () => void) => {
  if ((await storage.get(key)) === CONFIRMED) return next();
  const confirm = () => {
    void storage.set({ [key]: CONFIRMED });
    next();
  };
  showAlertDialog('提示', about, [confirmButton('知道了', confirm)], true, dismissed);
};

export const cameraScanDialog = notice(
  'SCAN_REMIND',
  '此功能需开启摄像头权限，用于拍照上传、扫码签到、扫码加入课程、扫一扫登录等。',
);
export const cameraAlbumDialog = notice('ALBUM_REMIND', '此功能需要开启相册权限，用户可通过相册选择图片进行上传。');
