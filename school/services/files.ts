import { randomUUID } from 'node:crypto';
import { courseOf } from '../course';
import { drawCover } from '../covers';
import { paths } from '../prefixes';
import { refuse } from '../refusal';
import { PICTURE, picture, SAMPLE_SECONDS } from '../samples';
import type { School } from '../school';
import { on, open, service } from '../service';
import { number, text } from '../shapes';
import { permit, permitText, storeAt } from '../store';
import { DELETED } from '../trees';

const BYTES_PER_MB = 1024 * 1024;
const MAX_SIZE_MB = 200;
const MAX_VIDEO_SIZE_MB = 2000;

/** A file is deleted with the last resource that uses it. */
function isErased({ resources, documents }: School, id: string) {
  const holders = resources.filter(({ quote_id }) => quote_id === id);
  const isKept = holders.some(({ del }) => del !== DELETED) || documents.some(({ quote_id }) => quote_id === id);
  return holders.length > 0 && !isKept;
}
const fileOf = (school: School, id: string) =>
  school.files.find((file) => file.id === id && !isErased(school, id)) ?? refuse(10400, 'no such file');
/** The URL of a file. It ends with the name, for clients that detect the type by its extension. */
export const addressOf = (origin: string, id: string) => `${storeAt(origin)}files/${encodeURIComponent(id)}`;

const asPicture = (name: string) =>
  new Response(new Uint8Array(picture(name)), { headers: { 'content-type': PICTURE } });

/** Files and videos: the school keeps their names, the object store their content. */
export const fileService = service(paths.baseApi_out, 'ov', {
  'POST disk/files': on({ filename: text, uploadId: text, file_size: number }, ({ me, fields, origin }) => {
    const { uploadId, file_size: size } = fields;
    if (size > (me.capacity?.perFileSize ?? MAX_SIZE_MB) * BYTES_PER_MB) refuse(70006, 'file too large');
    const file = { id: randomUUID(), filename: fields.filename };
    return {
      host: storeAt(origin),
      multipart: {
        'x:id': uploadId,
        'x:user_id': me.authorId,
        ...permit({ key: `files/${file.id}`, size }, file),
        // For the store's own accounts; apps leave it out.
        expire: Date.now(),
      },
    };
  }),
  'GET cloud/file_url/:id': on({ id: text }, ({ school, fields, origin }) => {
    const { id, mimetype } = fileOf(school, fields.id);
    const url = addressOf(origin, id);
    // Recordings of every kind are also kept in a form that all phones can play.
    return { url, audio_transcode_url: mimetype.startsWith('audio/') ? `${url}?format=wav` : '' };
  }),
  'GET cloud/file_access/:id': open({ id: text }, ({ school, fields, origin }) =>
    school.files.some(({ id }) => id === fields.id)
      ? Response.redirect(addressOf(origin, fields.id))
      : asPicture(fields.id.replace(/\D+/, '')),
  ),
  'GET cloud/file/avatar/:id': open({ id: text }, ({ school, fields: { id } }) => {
    const person =
      school.accounts.find(({ authorId }) => authorId === id) ?? school.members.find(({ user_id }) => user_id === id);
    return asPicture(person?.nickname ?? id);
  }),

  'GET cloud/group/cover/:id': open({ id: text }, ({ school, fields }) => {
    const { cover, name } = courseOf(school, fields.id);
    const drawn = cover && drawCover(cover);
    return drawn ? new Response(drawn, { headers: { 'content-type': PICTURE } }) : asPicture(name);
  }),

  'POST vod/video/auth': on({ title: text, file_name: text, file_size: number }, ({ fields, origin }) => {
    const video = { id: randomUUID(), filename: fields.file_name };
    const size = fields.file_size || MAX_VIDEO_SIZE_MB * BYTES_PER_MB;
    return {
      upload_auth: permitText({ key: `files/${video.id}`, size }, video),
      upload_address: storeAt(origin),
      video_id: video.id,
    };
  }),
  // Until the video has arrived and can be played, the answer has no `play_auth`.
  'GET vod/video/play_auth/:video_id': on({ video_id: text }, ({ school, fields: { video_id }, origin }) => ({
    video_id,
    // Copies that play in some networks only; which one an app is in, the configuration host knows.
    private_vod: [{ client_id: 'aitolkamooc', private_url: addressOf(origin, video_id) }],
    ...(school.files.some(({ id }) => id === video_id) && {
      play_auth: addressOf(origin, video_id),
      duration: SAMPLE_SECONDS,
    }),
  })),
  'GET vod/video/:id': on({ id: text }, ({ school, fields, origin }) => ({
    download_url: addressOf(origin, fileOf(school, fields.id).id),
  })),
});

/** Attachments: the second way into the store, by which the school learns of a file before it arrives. */
export const attachmentPermits = service(paths.qmApi, 'qm', {
  'POST oss/generateSignUpload': on({ suffix: text }, ({ fields, origin }) => {
    const fileName = `${randomUUID()}.${fields.suffix}`;
    const { OSSAccessKeyId, policy, signature } = permit({
      key: `attachments/${fileName}`,
      size: MAX_SIZE_MB * BYTES_PER_MB,
    });
    return {
      fileName,
      bucketName: 'orvia',
      host: storeAt(origin),
      dir: 'attachments',
      accessid: OSSAccessKeyId,
      policy,
      signature,
    };
  }),
});

const attachmentOf = (school: School, id: string) =>
  school.attachments.find((attachment) => attachment.id === id) ?? refuse(404, '附件不存在');
export const attachmentService = service(paths.managerApi, 'qm', {
  'GET oss/oneDetail': on({ attachId: text }, ({ school, fields }) => attachmentOf(school, fields.attachId)),
  'GET oss/downloadByAttachId': on({ attachId: text }, ({ school, fields, origin }) => {
    const { ossEndpoint, ossUrl } = attachmentOf(school, fields.attachId);
    // The school's own attachments name no store.
    return (ossEndpoint || storeAt(origin)) + ossUrl;
  }),
});
