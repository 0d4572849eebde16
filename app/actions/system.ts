import type { AuthStore, SystemNotice, VersionInfo } from '#/domain/records';
import { action } from './action';

/** The profile and the app's versions and notices. */
export const SystemActions = {
  initSystemState: action('SYSTEM_INIT_STATE'),
  checkVersionUpdate: action<boolean>('SYSTEM_CHECK_VERSION'),
  setCheckVersionInfo: action<Partial<VersionInfo>>('SET_SYSTEM_CHECK_VERSION_INFO'),
  systemNotice: action('SYSTEM_NOTICE'),
  setSystemNotice: action<Partial<SystemNotice>>('SET_SYSTEM_NOTICE'),
  updateNickName: action<{ nickname: string }>('AUTH_UPDATE_NICKNAME'),
  updateAvatar: action<{ id: string }>('AUTH_UPDATE_AVATAR'),
  updatePassword: action<{ old_password: string; new_password: string }>('AUTH_UPDATE_PASSWORD'),
  updateEmail: action<{ mobile: string; code: string; email: string; action: string }>('AUTH_UPDATE_EMAIL'),
  updateMobile: action<{ mobile: string; code: string }>('AUTH_UPDATE_MOBILE'),
  dismissMobile: action<{ password: string }>('AUTH_DISMISS_MOBILE'),
  getAuthStore: action('GET_SYSTEM_AUTH_STORE'),
  setAuthStore: action<AuthStore>('SET_SYSTEM_AUTH_STORE'),
  setDocumentKey: action<{ node_key: string; node_id?: string }>('SET_SYSTEM_AUTH_STORE_DOCUMENT_KEY'),
  removeDocumentKey: action<{ node_key: string }>('REMOVE_SYSTEM_AUTH_STORE_DOCUMENT_KEY'),
  updateDocumentKey: action<{ old_node_key: string; new_node_key: string }>('UPDATE_SYSTEM_AUTH_STORE_DOCUMENT_KEY'),
  resetDocumentKey: action<{ mobile: string }>('RESET_SYSTEM_AUTH_STORE_DOCUMENT_KEY'),
};
