import type { AuthStore, NoticeAttachment, SystemNotice, VersionInfo } from '#/domain/records';
import { type Fields, service } from '../endpoint';

const qm = service('qmApi', 'qm');
const inner = service('baseApi_inner');
const out = service('baseApi_out');
const records = service('lrsApi');
const manager = service('managerApi', 'qm');

type AvatarPicture = { file_id: string; is_system: boolean };
export type AvatarSetting = { default_avatars?: AvatarPicture[]; latest_setting_avatar?: Partial<AvatarPicture> };

/** The account store, the reading password, versions, notices and analytics. */
export const SystemApi = {
  systemNotice: qm.get<undefined, SystemNotice | undefined>('notice/lastestUrgentNotice'),
  getAttachmentDetail: manager.get<{ attachId: string }, NoticeAttachment>('oss/oneDetail'),
  /** where the attachment of a notice can be fetched */
  getAttachmentURL: manager.get<{ attachId: string }, string | undefined>('oss/downloadByAttachId'),
  checkUpdate: inner.get<{ device: string }, VersionInfo>('ta_node/version'),
  /** Asks for leave to upload a file; `multipart` is the form that the object store at `host` wants with it. */
  diskFiles: out.post<
    { filename: string; uploadId: string; file_size: number },
    { host: string; multipart: Record<string, string> }
  >('disk/files'),
  authStore: inner.get<undefined, { auth: AuthStore }>('auth/store'),
  setDocumentKey: inner.put<{ node_key: string }, AuthStore['user']>('auth/user/node_key'),
  removeDocumentKey: inner.put<{ node_key: string }>('auth/user/remove_node_key'),
  updateDocumentKey: inner.put<{ old_node_key: string; new_node_key: string }, { node_key: string }>(
    'auth/user/upd_node_key',
  ),
  resetDocumentKey: inner.post<{ mobile: string }, { node_key: string }>('auth/user/reset_node_key'),
  avatarSetting: inner.get<undefined, AvatarSetting | undefined>('auth/user/avatar/setting'),
  latestAvatar: inner.put<{ file_id: string }>('auth/user/latest/avatar'),
  validText: inner.post('group/green/scan_text'),
  buriedPoint: records.post<Fields>('buriedPoint'),
  buriedFront: records.post<{ type: string; params: Fields }>('front'),
};
