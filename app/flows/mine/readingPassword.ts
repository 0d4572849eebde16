/*
 * Sets, changes, removes and resets the reading password and keeps the stored digest in step. Each
 * password passes through `encryptPassword` inside `request`, so a cipher that cannot be loaded
 * stops the flow before anything is sent. Afterwards the user or digest from the answer goes into
 * the auth store; if the answer brings none, the store is loaded again.
 */
import { HomeActions, SystemActions } from '#/actions';
import type { AuthStore } from '#/domain/records';
import { toast_fail, toast_info, toastUnreachable } from '#/feedback/toast';
import { SystemApi } from '#/net/api';
import { loadCode } from '#/platform/loadCode';
import { settings } from '#/platform/settings';
import { dispatch, readState } from '#/session/session';
import { takeLeading } from '../flow';

async function loadCipher() {
  const cipher = await loadCode(() => import('#/platform/rsa'));
  if (cipher) return cipher;
  toastUnreachable();
  // Throwing, rather than returning nothing, makes sure that no caller goes on with an unencrypted
  // password.
  throw new Error('The cipher could not be loaded.');
}
const encryptPassword = async (password: string) => (await loadCipher()).encryptRsa(password, settings.readingKey);
const RESET_LIMIT_REACHED = 500;

/**
 * Replaces only the user; the other parts of the auth store are kept.
 */
const setStoredUser = (user: AuthStore['user']) =>
  dispatch(SystemActions.setAuthStore({ ...readState((state) => state.mine.authStore), user }));
const reload = () => dispatch(SystemActions.getAuthStore());
/** The device verifies the password with this digest; it is null without a password. */
function setDigest(node_key: string | null) {
  const { user } = readState((state) => state.mine.authStore);
  // Without a loaded user there is no record to extend, and the digest is dropped.
  if (user) setStoredUser({ ...user, node_key });
}

/** The reading password of locked documents. It is only sent encrypted. */
export const readingPasswordFlows = () => [
  takeLeading(SystemActions.setDocumentKey, {
    request: async ({ node_key }) => SystemApi.setDocumentKey({ node_key: await encryptPassword(node_key) }),
    onSuccess: (user, { node_id }) => {
      toast_info('设置阅读密码成功');
      if (user) setStoredUser(user);
      else reload();
      // Present when the password was set in order to lock a document. The lock has to wait until
      // the password exists.
      if (node_id) dispatch(HomeActions.lockDocument({ node_id, is_locked: true }));
    },
  }),
  takeLeading(SystemActions.removeDocumentKey, {
    request: async ({ node_key }) => SystemApi.removeDocumentKey({ node_key: await encryptPassword(node_key) }),
    onSuccess: () => {
      toast_info('移除阅读密码成功');
      // No answer is needed here: after a removal the digest can only be null.
      setDigest(null);
    },
  }),
  takeLeading(SystemActions.updateDocumentKey, {
    request: async ({ old_node_key, new_node_key }) =>
      SystemApi.updateDocumentKey({
        old_node_key: await encryptPassword(old_node_key),
        new_node_key: await encryptPassword(new_node_key),
      }),
    onSuccess: (changed, _, screen) => {
      toast_info('修改阅读密码成功');
      screen.close();
      // The digest comes from the school; the app does not compute it from the new password.
      if (changed) setDigest(changed.node_key);
      else reload();
    },
  }),
  takeLeading(SystemActions.resetDocumentKey, {
    request: ({ mobile }) => SystemApi.resetDocumentKey({ mobile }),
    onSuccess: (changed) => {
      toast_info('密码已发送至您的手机，请注意查收');
      if (changed) setDigest(changed.node_key);
      else reload();
    },
    onRefused: ({ code }) => {
      // Only this code gets its own text here. After such a refusal the digest stays, since the
      // last password that was sent still holds.
      if (code === RESET_LIMIT_REACHED) toast_fail('操作过于频繁：一个手机号一分钟内只能发送一条密码重置短信');
    },
  }),
];
