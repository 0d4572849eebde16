import { parseJson } from '#/domain/json';
import { type Read, readAs, record, text, time } from '#/domain/read';
import { toast_fail, toastUnreachable } from '#/feedback/toast';
import { videoUploader } from '#/platform/videoService';
import { session } from '#/session/session';
import { SystemApi } from './api';
import { signedFields } from './api/system';
import { showRefusal } from './endpoint';
import { type ApiResponse, envelopes } from './response';

/** A file of this device: `uri` is its local address, `file` the browser's `File`. */
export type LocalFile = { uri: string; name: string; type: string; size?: number; file?: File };
/** An uploaded file, as the server describes it. */
const StoredFile = record({ id: text, filename: text }, { mimetype: text, created_at: time });
export type StoredFile = Read<typeof StoredFile>;

/** Large files may take as long as they need, but an upload without progress for this long has failed. */
const STALL_TIMEOUT_MS = 60_000;

/**
 * Posts a form with a file to an object store, without the user's tokens: the store is not the school's. Resolves with
 * the response, or `undefined` unless the store has accepted the file.
 */
export function postFile(
  address: string,
  fields: Record<string, string>,
  file: LocalFile,
): Promise<Record<string, unknown> | undefined> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  // Android sends no file without a type.
  const type = file.type || 'application/octet-stream';
  form.append('file', file.file ?? ({ uri: file.uri, name: file.name, type } as unknown as Blob), file.name);
  return new Promise((resolve) => {
    const request = new XMLHttpRequest();
    request.open('POST', address);
    let timer: ReturnType<typeof setTimeout>;
    const restartTimer = () => {
      clearTimeout(timer);
      // The user has signed out meanwhile.
      if (!session.isLogin) return request.abort();
      timer = setTimeout(() => {
        toast_fail('网络连接超时！');
        request.abort();
      }, STALL_TIMEOUT_MS);
    };
    request.upload.onprogress = restartTimer;
    const fail = () => {
      toastUnreachable();
      resolve(undefined);
    };
    request.onloadend = () => clearTimeout(timer);
    request.onload = () => {
      const { status, responseText } = request;
      // Some stores respond with an empty body or XML. An HTML page comes from a captive portal.
      const isAccepted = status >= 200 && status < 300 && !/<html/i.test(responseText);
      if (isAccepted) resolve(parseJson(responseText) ?? {});
      else fail();
    };
    request.onerror = fail;
    request.onabort = () => resolve(undefined);
    restartTimer();
    request.send(form);
  });
}

/** Uploads a file. `uploadId` is a new UUID, or the id that the system's picker has given the file. */
export async function uploadFileToOss(uploadId: string, file: LocalFile): Promise<ApiResponse<StoredFile>> {
  const file_size = file.size ?? file.file?.size ?? 0;
  const permit = await SystemApi.diskFiles({ filename: file.name, uploadId, file_size });
  if (!permit?.success) return permit;
  const { host, multipart } = permit.data;
  const fields = Object.fromEntries(
    (Object.keys(signedFields) as (keyof typeof signedFields)[]).flatMap((name) =>
      multipart[name] ? [[name, multipart[name]]] : [],
    ),
  );
  const answer = await postFile(host, fields, file);
  if (!answer) return;
  const result = envelopes.ov(answer);
  if (!result?.success) {
    showRefusal(answer);
    return result;
  }
  const data = readAs(StoredFile, result.data, 'the file store');
  return data && { success: true, data };
}

/** Uploads a video to the address and with the key that the video service has issued. Says whether that worked. */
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
