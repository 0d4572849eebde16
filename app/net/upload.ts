import { readRecord } from '#/domain/json';
import { type Read, readAs, record, text, time } from '#/domain/read';
import { toast_fail, toastUnreachable } from '#/feedback/toast';
import { videoUploader } from '#/platform/videoService';
import { session } from '#/session/session';
import { type Answer, forms } from './answer';
import { SystemApi } from './api';
import { showRefusal } from './request';

/** A file of this device: `uri` is its local address, `file` the browser's own handle on it. */
export type LocalFile = { uri: string; name: string; type: string; size?: number; file?: File };
/** A file that the school has taken in. */
const StoredFile = record({ id: text, filename: text }, { mimetype: text, created_at: time });
export type StoredFile = Read<typeof StoredFile>;

/** Large files may take as long as they need, but a line on which nothing has moved for this long is lost. */
const PATIENCE = 60_000;

/**
 * Posts a form with a file to an object store. The store is not the school's, so none of the user's tokens go along.
 * Gives the store's answer, or nothing unless it accepted the file.
 */
export function postFile(
  address: string,
  fields: Record<string, string>,
  file: LocalFile,
): Promise<Record<string, unknown> | undefined> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  form.append('file', file.file ?? ({ uri: file.uri, name: file.name, type: file.type } as unknown as Blob), file.name);
  return new Promise((resolve) => {
    const request = new XMLHttpRequest();
    request.open('POST', address);
    let timer: ReturnType<typeof setTimeout>;
    const waitOn = () => {
      clearTimeout(timer);
      // Signed out meanwhile.
      if (!session.isLogin) return request.abort();
      timer = setTimeout(() => {
        toast_fail('网络连接超时！');
        request.abort();
      }, PATIENCE);
    };
    request.upload.onprogress = waitOn;
    const lose = () => {
      toastUnreachable();
      resolve(undefined);
    };
    request.onloadend = () => clearTimeout(timer);
    request.onload = () => {
      const { status, responseText } = request;
      // Some stores accept a file without a word, or in XML. A web page comes from somebody else.
      const isTaken = status >= 200 && status < 300 && !/<html/i.test(responseText);
      if (isTaken) resolve(readRecord(responseText) ?? {});
      else lose();
    };
    request.onerror = lose;
    request.onabort = () => resolve(undefined);
    waitOn();
    request.send(form);
  });
}

/** What the store wants to see of the form that the school has signed. */
const SIGNED = [
  'x:id',
  'x:user_id',
  'key',
  'OSSAccessKeyId',
  'policy',
  'signature',
  'callback',
  'x-oss-content-type',
] as const;

/** Stores a file of the user's with the school. `uploadId` is a new UUID, or what the system's picker calls the file. */
export async function uploadFileToOss(uploadId: string, file: LocalFile): Promise<Answer<StoredFile>> {
  const file_size = file.size ?? file.file?.size ?? 0;
  const permit = await SystemApi.diskFiles({ filename: file.name, uploadId, file_size });
  if (!permit?.success) return permit;
  const { host, multipart } = permit.data;
  const fields = Object.fromEntries(SIGNED.flatMap((name) => (multipart[name] ? [[name, multipart[name]]] : [])));
  const answer = await postFile(host, fields, file);
  if (!answer) return;
  const taken = forms.ov(answer);
  if (!taken?.success) {
    showRefusal(answer.code, answer.message);
    return taken;
  }
  const data = readAs(StoredFile, taken.data, 'the file store');
  return data && { success: true, data };
}

/** Brings a video to the video service, which has named an address and a key for it. Tells whether it has arrived. */
export async function uploadVod(upload_auth: string, upload_address: string, file: LocalFile) {
  const uploader = videoUploader();
  if (!uploader) return Boolean(await postFile(upload_address, { upload_auth }, file));
  const { name, uri } = file;
  const sent = uploader.uploadVod(upload_auth, upload_address, { name, uri: uri.replace(/^file:\/\//, '') });
  return sent.then(
    () => true,
    () => false,
  );
}
