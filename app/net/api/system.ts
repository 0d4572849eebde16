import { flag, list, type Read, record, text } from '#/domain/read';
import { AuthStore, type NoticeAttachment, SystemNotice, VersionInfo } from '#/domain/records';
import { type Fields, service } from '../endpoint';

const qm = service('qmApi', 'qm');
const inner = service('baseApi_inner');
const out = service('baseApi_out');
const records = service('lrsApi');
const manager = service('managerApi', 'qm');

const AvatarSetting = record(
  {},
  {
    default_avatars: list(record({ file_id: text }, { is_system: flag })),
    latest_setting_avatar: record({}, { file_id: text, is_system: flag }),
  },
);
export type AvatarSetting = Read<typeof AvatarSetting>;

/** The digest by which the device recognises the reading password. */
const Digest = record({ node_key: text }, {});

/** The form fields that the server has signed for the object store. */
export const signedFields = {
  'x:id': text,
  'x:user_id': text,
  key: text,
  OSSAccessKeyId: text,
  policy: text,
  signature: text,
  callback: text,
  'x-oss-content-type': text,
};

/** The account store, the reading password, versions, notices and analytics. */
export const SystemApi = {
  systemNotice: qm.get<undefined>('notice/lastestUrgentNotice', { isSilent: true }).mayGive(SystemNotice),
  getAttachmentDetail: manager.get<{ attachId: string }, NoticeAttachment>('oss/oneDetail'),
  /** where the attachment of a notice can be fetched */
  getAttachmentURL: manager.get<{ attachId: string }>('oss/downloadByAttachId').mayGive(text),
  checkUpdate: inner.get<{ device: string }>('ta_node/version').mayGive(VersionInfo),
  /** Gets the permission to upload a file; `multipart` are the form fields for the object store at `host`. */
  diskFiles: out
    .post<{ filename: string; uploadId: string; file_size: number }>('disk/files')
    .gives(record({ host: text, multipart: record({}, signedFields) }, {})),
  authStore: inner.get<undefined>('auth/store').gives(record({ auth: AuthStore }, {})),
  setDocumentKey: inner.put<{ node_key: string }>('auth/user/node_key').mayGive(Digest),
  removeDocumentKey: inner.put<{ node_key: string }>('auth/user/remove_node_key'),
  updateDocumentKey: inner
    .put<{ old_node_key: string; new_node_key: string }>('auth/user/upd_node_key')
    .mayGive(Digest),
  resetDocumentKey: inner.post<{ mobile: string }>('auth/user/reset_node_key').mayGive(Digest),
  avatarSetting: inner.get<undefined>('auth/user/avatar/setting').mayGive(AvatarSetting),
  latestAvatar: inner.put<{ file_id: string }>('auth/user/latest/avatar'),
  validText: inner
    .post<{ content: string }>('group/green/scan_text')
    .gives(record({}, { is_green: flag, filtered_content: text })),
  buriedPoint: records.post<Fields>('buriedPoint', { changes: false }),
  buriedFront: records.post<{ type: string; params: Fields }>('front', { changes: false }),
};
