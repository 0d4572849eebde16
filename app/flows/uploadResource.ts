import { amendMimetype } from '#/domain/files';
import type { NewNode } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { tellNoUpload } from '#/feedback/resources';
import { toast_cancel, toast_fail, toast_loading } from '#/feedback/toast';
import { uploadFileToOss, uploadVod } from '#/net/upload';
import { randomUuid } from '#/platform/cipher';
import type { PickedFile } from '#/platform/picker';
import { select } from '#/session/session';
import { getAliyunUploadVod } from './courseCalls';

const MEGABYTE = 1024 * 1024;
/** Longer than any upload takes, in seconds. */
const DAY = 24 * 60 * 60;

async function uploadFile(file: PickedFile): Promise<NewNode | undefined> {
  const stored = await uploadFileToOss(randomUuid(), file);
  if (!stored) return;
  const { filename, id, mimetype } = amendMimetype(stored);
  return { type: NodeType.file, name: filename, files: [{ filename, id, mimetype }] };
}

async function uploadVideo(file: PickedFile): Promise<NewNode | undefined> {
  const permit = await getAliyunUploadVod({ file_name: file.name, file_size: file.size });
  if (!permit?.success) return;
  const { upload_auth, upload_address, video_id } = permit.data;
  const hasArrived = await uploadVod(upload_auth, upload_address, file);
  return hasArrived ? { type: NodeType.video, name: file.name, info: { video_id } } : undefined;
}

/** Tells the user that something is being made, for as long as that takes. What they are told meanwhile stays. */
async function whileMaking<T>(work: () => Promise<T>) {
  const toast = () => select(({ home }) => home.remindSetting);
  toast_loading('正在创建资源...', DAY);
  const mine = toast();
  try {
    return await work();
  } finally {
    if (toast() === mine) toast_cancel();
  }
}

/** Brings a picked file to the school, and gives the node to make of it. There is none unless all of it has arrived. */
export async function uploadResource(file: PickedFile) {
  const { name, type, size } = file;
  if (!name || !type) return void tellNoUpload();
  const { perFileSize, perVideoFileSize } = select(({ auth }) => auth.user.fileCapacity) ?? {};
  const isVideo = type.includes('video/');
  const [kind, limit] = isVideo ? ['视频', perVideoFileSize] : ['文件', perFileSize];
  // Where no limit is known, the school decides.
  if (limit && size >= limit * MEGABYTE) return void toast_fail(`上传${kind}大小限制为${limit}M`);
  return whileMaking(() => (isVideo ? uploadVideo(file) : uploadFile(file)));
}
