import { formatNow } from '#/domain/dates';
import { amendMimetype } from '#/domain/files';
import type { NewNode } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { toast_fail, UNREACHABLE } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import { HomeApi } from '#/net/api';
import { getFriendlyMsg } from '#/net/errors';
import { type ApiResponse, mapData, type RefusedResponse } from '#/net/response';
import { uploadFileToOss, uploadVod } from '#/net/upload';
import { randomUuid } from '#/platform/ids';
import type { PickedFile } from '#/platform/picker';
import { readState, session } from '#/session/session';

const MB = 1024 * 1024;

async function uploadFile(file: PickedFile): Promise<ApiResponse<NewNode>> {
  return mapData(uploadFileToOss(randomUuid(), file), (stored) => {
    const { filename, id, mimetype } = amendMimetype(stored);
    return { type: NodeType.file, name: filename, files: [{ filename, id, mimetype }] };
  });
}

/** Requests permission to upload a video. */
const getAliyunUploadVod = ({ file_name, file_size = 0 }: { file_name: string; file_size?: number }) =>
  HomeApi.video_auth_vod({ title: `${formatNow('YYYY-MM-DD-HH-mm-ss')}_${file_name}`, file_name, file_size });
async function uploadVideo(file: PickedFile): Promise<ApiResponse<NewNode>> {
  const permit = await getAliyunUploadVod({ file_name: file.name, file_size: file.size });
  if (!permit?.success) return permit;
  const { upload_auth, upload_address, video_id } = permit.data;
  if (!(await uploadVod(upload_auth, upload_address, file))) return;
  return { success: true, data: { type: NodeType.video, name: file.name, info: { video_id } } };
}

/** Names the file, since the user may be on another screen by now, with other uploads running. */
function toastFailure(name: string, refusal?: RefusedResponse) {
  const reason = refusal ? getFriendlyMsg(refusal.code, refusal.message) : UNREACHABLE;
  toast_fail(`${name}上传失败${reason === '-' ? '' : `：${reason}`}`, 3);
}

/**
 * Uploads a picked file, and then calls `create` to make a node of it. The user can go on working meanwhile, and sees a
 * toast on any screen if it fails.
 */
export async function uploadResource(file: PickedFile, create: (node: NewNode) => Promise<ApiResponse<unknown>>) {
  const { name, type, size } = file;
  const user = () => session.isLogin && readState(({ auth }) => auth.user.id);
  const { perFileSize, perVideoFileSize } = readState(({ auth }) => auth.user.fileCapacity) ?? {};
  const isVideo = type.includes('video/');
  const [kind, limit] = isVideo ? ['视频', perVideoFileSize] : ['文件', perFileSize];
  // Without a known limit, the server decides.
  if (limit && size >= limit * MB) return toast_fail(`上传${kind}大小限制为${limit}M`);
  const sender = user();
  const answer = await whileUploading(name, async () => {
    const uploaded = await (isVideo ? uploadVideo(file) : uploadFile(file));
    return uploaded?.success && user() === sender ? create(uploaded.data) : uploaded;
  });
  if (!answer?.success && user() === sender) toastFailure(name, answer);
}
