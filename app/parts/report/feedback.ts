/*
 * Sends feedback, and before that the file that goes with it. An upload asks for a signed permit,
 * registers the attachment under the permit's key, and then posts the file to the host that the
 * permit names.
 */
import { toast_success, toastSuccess } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import { type LocalFile, postFile } from '#/net/upload';

type Feedback = { title: string; content: string; phone: string; attachmentId: string };
export const submitUserFeedback = (feedback: Feedback) =>
  toastSuccess(QMApi.sysFeedback(feedback, { schoolId: '' }), '反馈成功!');

/** Stores a file that goes with the feedback. Gives the attachment's id, once the store has accepted the file. */
export async function uploadUserReflectFile(file: LocalFile) {
  const { name, type, size } = file;
  // The type `image/png` gives `png`. Without a type the name decides, so `notes.v2.pdf` gives
  // `pdf`.
  const format = (type ? type.split('/') : name.split('.')).at(-1) ?? '';
  const permit = await QMApi.generateSignUpload({ suffix: format });
  if (!permit?.success) return permit;
  const { fileName, bucketName, host, dir, accessid, policy, signature } = permit.data;
  const key = `${dir}/${fileName}`;
  const attachment = await QMApi.oss({
    bizType: '1',
    fileFormat: format,
    fileSize: size,
    filename: fileName,
    ismedia: type.includes('video') ? 1 : 0,
    mimetype: type,
    ossBucketName: bucketName,
    ossEndpoint: host,
    ossUrl: key,
  });
  if (!attachment?.success) return attachment;
  const fields = { key, OSSAccessKeyId: accessid, policy, signature, success_action_status: '200' };
  // A refused file gives undefined, although the attachment is registered by now, so callers don't
  // take its id.
  if (!(await postFile(host, fields, file))) return;
  toast_success('上传成功!');
  return attachment;
}
