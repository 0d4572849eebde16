import { proceed, showAlertDialog } from '#/feedback/dialog';
import { storage } from '#/platform/storage';

const READ = '1';

/**
 * Says once on each device what something is needed for; `next` goes on, now or once the user has read it. `dismissed` is
 * for those who only put the notice away.
 */
const notice = (key: string, about: string) => async (next: () => void, dismissed?: () => void) => {
  if ((await storage.get(key)) === READ) return next();
  const read = () => {
    void storage.set({ [key]: READ });
    next();
  };
  showAlertDialog('提示', about, [proceed('知道了', read)], true, dismissed);
};

export const cameraScanDialog = notice(
  'SCAN_REMIND',
  '此功能需开启摄像头权限，用于拍照上传、扫码签到、扫码加入课程、扫一扫登录等。',
);
export const cameraAlbumDialog = notice('ALBUM_REMIND', '此功能需要开启相册权限，用户可通过相册选择图片进行上传。');
