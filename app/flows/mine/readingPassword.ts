import { HomeActions, SystemActions } from '#/actions';
import type { AuthStore } from '#/domain/records';
import { tellUnreachable, toast_fail, toast_info } from '#/feedback/toast';
import { type Answer, doneAnyway } from '#/net/answer';
import { SystemApi } from '#/net/api';
import { loadCode } from '#/platform/loadCode';
import { settings } from '#/platform/settings';
import { put, select } from '#/session/session';
import { leading } from '../flow';

async function loadCipher() {
  const cipher = await loadCode(() => import('#/platform/rsa'));
  if (cipher) return cipher;
  tellUnreachable();
  throw new Error('The cipher could not be loaded.');
}
const encryption = async (password: string) => (await loadCipher()).encryptRsa(password, settings.readingKey);
const TOO_OFTEN = 500;

const setStoredUser = (user: AuthStore['user']) =>
  put(SystemActions.setAuthStore({ ...select((state) => state.mine.authStore), user }));
const reload = () => put(SystemActions.getAuthStore());
/** The digest by which the device recognises the password; none without a password. */
function setDigest(node_key: string | null) {
  const { user } = select((state) => state.mine.authStore);
  if (user) setStoredUser({ ...user, node_key });
}

/** What was not accepted may hold all the same: the account has the digest of the password by now. */
const unlessHeld = <Data>(changing: Promise<Answer<Data | undefined>>, isIt: (digest: string) => boolean) =>
  doneAnyway(changing, SystemApi.authStore, ({ auth: { user } }) => user !== undefined && isIt(user.node_key ?? ''));
async function changeTo<Data>(password: string, changing: Promise<Answer<Data | undefined>>) {
  const { md5 } = await loadCipher();
  return unlessHeld(changing, (digest) => digest === md5(password));
}

/** The password that guards documents. It leaves the device encrypted only. */
export const readingPasswordFlows = () => [
  leading(SystemActions.setDocumentKey, {
    ask: async ({ node_key }) => changeTo(node_key, SystemApi.setDocumentKey({ node_key: await encryption(node_key) })),
    done: (user, { node_id }) => {
      toast_info('设置阅读密码成功');
      if (user) setStoredUser(user);
      else reload();
      if (node_id) put(HomeActions.lockDocument({ node_id, is_locked: true }));
    },
  }),
  leading(SystemActions.removeDocumentKey, {
    ask: async ({ node_key }) =>
      unlessHeld(SystemApi.removeDocumentKey({ node_key: await encryption(node_key) }), (digest) => digest === ''),
    done: () => {
      toast_info('移除阅读密码成功');
      setDigest(null);
    },
  }),
  leading(SystemActions.updateDocumentKey, {
    ask: async ({ old_node_key, new_node_key }) =>
      changeTo(
        new_node_key,
        SystemApi.updateDocumentKey({
          old_node_key: await encryption(old_node_key),
          new_node_key: await encryption(new_node_key),
        }),
      ),
    done: (changed, _, screen) => {
      toast_info('修改阅读密码成功');
      screen.close();
      if (changed) setDigest(changed.node_key);
      else reload();
    },
  }),
  leading(SystemActions.resetDocumentKey, {
    ask: ({ mobile }) => {
      const before = select((state) => state.mine.authStore.user)?.node_key ?? '';
      return unlessHeld(SystemApi.resetDocumentKey({ mobile }), (digest) => digest !== before);
    },
    done: (changed) => {
      toast_info('密码已发送至您的手机，请注意查收');
      if (changed) setDigest(changed.node_key);
      else reload();
    },
    refused: ({ code }) => {
      if (code === TOO_OFTEN) toast_fail('操作过于频繁：一个手机号一分钟内只能发送一条密码重置短信');
    },
  }),
];
