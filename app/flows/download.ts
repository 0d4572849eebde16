import { Platform } from 'react-native';
import { isWebAddress } from '#/domain/address';
import { formatNow } from '#/domain/dates';
import { cleanFileName, isImageFile, isVideoFile, nameWithTime } from '#/domain/files';
import type { NoticeAttachment } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_cancel, toast_fail, toast_loading, toast_success, withSpinner } from '#/feedback/toast';
import { HomeApi, SystemApi } from '#/net/api';
import { isInDownloads, saveToDownloads } from '#/platform/downloads';
import { fetchFile, mayUseAlbum, removeFile, saveToAlbum } from '#/platform/files';
import { reserveWindow } from '#/platform/opener';
import { queryResourceInfo } from './files';
import { toOpenDownloadLink, toOpenLink } from './open';

/** A file to save: one that is stored on the server (`quote_id`), or one at an address. */
export type FileItem = { name?: string; url?: string; quote_id?: string; mimetype?: string | null };

/** The address of a stored file; empty if the server returns none. */
export async function storedFileAddress(quote_id: string) {
  const answer = await queryResourceInfo({ quote_id });
  return (answer?.success && answer.data.url) || '';
}
const addressOf = async ({ quote_id, url = '' }: FileItem) => (quote_id ? storedFileAddress(quote_id) : url);

async function videoAddress({ quote_id, url = '' }: FileItem) {
  if (!quote_id) return url;
  const answer = await HomeApi.video_vod({ quote_id });
  return (answer?.success && answer.data.download_url) || '';
}

/** Downloads a file into the cache, lets `save` copy it from there, and deletes it again. */
async function download(address: string, name: string, save: (uri: string) => Promise<void>) {
  if (!isWebAddress(address)) return toast_fail('下载失败');
  try {
    const uri = await fetchFile(address, name);
    await save(uri).finally(() => removeFile(uri));
  } catch (error) {
    console.debug('not saved', name, error);
    toast_fail('保存失败');
  }
}

const timeStamp = () => formatNow('YYYY.MM.DD-HH.mm.ss');

/** Saves a file of any kind into Android's Download folder; other systems have no such place. */
export function downloadToLocal(item: FileItem) {
  if (Platform.OS !== 'android') return;
  const name = cleanFileName(item.name ?? '') || timeStamp();
  const save = async (target: string) => {
    toast_loading('下载中...');
    await download(await addressOf(item), target, async (uri) => {
      await saveToDownloads(uri);
      toast_success(`${item.name ?? ''}下载成功，请前往手机存储，Download目录下查看`);
    });
  };
  if (!isInDownloads(name)) return void save(name);
  showAlertDialog('提示', '检测到本地存在同名文件，直接下载将根据当前时间生成新的文件。是否继续？', [
    confirmButton('继续', () => void save(nameWithTime(name, timeStamp()))),
    cancelButton(),
  ]);
}

/** Saves a picture or a video into the album. */
export async function downloadToCamera(item: FileItem) {
  // iPhones continue without permission: saving then fails, and the browser opens the file instead.
  if (!(await mayUseAlbum()) && Platform.OS === 'android') return;
  toast_loading('下载中...');
  const { name = '', mimetype, quote_id = '' } = item;
  const isVideo = isVideoFile(name, mimetype);
  if (!isVideo && !isImageFile(name, mimetype)) return toast_fail('无法识别文件类型');
  const address = await (isVideo ? videoAddress(item) : addressOf(item));
  const target = `${cleanFileName(quote_id) || Date.now()}.${isVideo ? 'mp4' : 'png'}`;
  await download(address, target, async (uri) => {
    try {
      await saveToAlbum(uri, target);
      toast_success('已保存至相册');
    } catch {
      toast_cancel();
      await toOpenDownloadLink(address);
    }
  });
}

/** Saves the attachment of a notice: media into the album, other files where `saveFile` puts them. */
export async function downloadAttachment({ id, filename: name = '', mimetype }: NoticeAttachment) {
  const isMedia = isVideoFile(name, mimetype) || isImageFile(name, mimetype);
  const open = isMedia || Platform.OS === 'android' ? undefined : reserveWindow();
  const answer = await withSpinner(() => SystemApi.getAttachmentURL({ attachId: id }));
  const url = answer?.success && answer.data;
  if (!url) {
    void open?.('');
    if (answer?.success) toast_fail('下载失败');
  } else if (open) await toOpenDownloadLink(url, open);
  else if (isMedia) await downloadToCamera({ url, name, mimetype });
  else downloadToLocal({ url, name, mimetype });
}

/** Saves a file of any kind: into the Download folder on Android, through the browser elsewhere. */
export const saveFile = (item: FileItem) =>
  Platform.OS === 'android' ? downloadToLocal(item) : void toWebDownload(item);

/** Opens the address of a file in the browser, which saves it. */
export async function toWebDownload(item: FileItem) {
  const open = reserveWindow();
  const address = await addressOf(item);
  if (address) return toOpenLink(address, '资源', open);
  void open('');
  toast_fail('下载失败');
}
