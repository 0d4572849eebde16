/*
 * Makes changes to an account while the connection to the school fails, and checks what the user
 * is told. A row of `changes` holds a title, a part of the request's path, the expected message
 * and a function that makes the change; three tests run for each row and differ in whether the
 * request arrives and whether it is sent twice. The second group is about sign-ins that end before
 * a password change, through it, or after one that never arrived. Before each test the user signs
 * in and the auth store is loaded, and afterwards the real `fetch` is put back.
 */
import { AuthActions, SystemActions } from '#/actions';
import { SystemApi } from '#/net/api';
import { ask, put, select, session } from '#/session/session';
import { quiet, startAs, toast, until } from '../../../test/app';
import { school } from '../../../test/school';
import { hurryTries } from '../../../test/timers';
import { sendPhoneCode } from '../auth/phoneCode';
import { encryptFields } from '../fieldKeys';
import { applyUserSchool, deleteUserSchool, queryUserSchoolInfo, updateUserSchoolInfo } from '../userCalls';

const PHONE = '13800000001';
const ENDED = '登录已失效或账号在其他移动设备上登录，请重新登录';
const CHANGED = '密码修改成功，请使用新密码重新登入';
const UNREACHABLE = '网络请求失败，请检查网络！';

const encrypted = async (password: string) => (await encryptFields({ password }))?.password ?? '';
async function changePassword() {
  const [old_password, new_password] = [await encrypted('Orvia2026'), await encrypted('Neu12345')];
  return ask(SystemActions.updatePassword({ old_password, new_password }));
}
async function resetPassword() {
  await sendPhoneCode('reset', PHONE);
  // The newest code is the last in the list. An earlier one may still be there from a previous
  // request.
  const code = (await school.codes(PHONE)).at(-1) ?? '';
  const fields = await encryptFields({ phone: PHONE, password: 'Neu12345' });
  return fields && ask(AuthActions.modifyPassword({ ...fields, code }));
}
const setFirstPassword = async () =>
  ask(AuthActions.vordaModifyPhone({ password: await encrypted('Neu12345'), authorId: '1001' }));

const readingPassword = 'lesen123';
/** Somebody who has a reading password changes it. */
const withReading = (change: () => Promise<unknown>) => async () => {
  // The other changes of a reading password need one that is already set. This step runs after the
  // test has arranged the failure, but it goes to `user/node_key`, not to the path of the row, so
  // it neither fails nor adds to the counted requests.
  await ask(SystemActions.setDocumentKey({ node_key: readingPassword }));
  return change();
};
async function leaveSchool() {
  const places = await queryUserSchoolInfo({ userId: '9001' });
  // Without an answer or an entry nothing is sent, and the test then fails while it waits for the
  // message.
  if (places?.success && places.data[0]) await deleteUserSchool(places.data[0]);
}
async function changeDepartment() {
  const places = await queryUserSchoolInfo({ userId: '9001' });
  if (places?.success && places.data[0]) await updateUserSchoolInfo(places.data[0], 'D03');
}
const NEW_PHONE = '13900000000';
/** The code that the phone was sent for a change. */
async function codeFor(phone: string) {
  // The code goes to the phone passed in: the current one for a new e-mail address, the new one
  // when the phone itself is changed or bound.
  await sendPhoneCode('changeMobile', phone);
  return (await school.codes(phone)).at(-1) ?? '';
}
const changeEmail = async () =>
  ask(
    SystemActions.updateEmail({
      mobile: PHONE,
      code: await codeFor(PHONE),
      email: 'neu@school',
      action: 'changeEMail',
    }),
  );
const changePhone = async () => ask(SystemActions.updateMobile({ mobile: NEW_PHONE, code: await codeFor(NEW_PHONE) }));
const removePhone = async () => ask(SystemActions.dismissMobile({ password: await encrypted('Orvia2026') }));
async function bindPhone() {
  // The account loses its phone only after the sign-in, which needed it, so that there is a first
  // phone to bind.
  await school.change('accounts', '1001', { phone: '' });
  const code = await codeFor(NEW_PHONE);
  const fields = await encryptFields({ phone: NEW_PHONE });
  return fields && ask(AuthActions.vordaBindPhone({ ...fields, mobile: NEW_PHONE, code }));
}
const wish = { document: '调入', picUrl: '', roleCode: 'JS004', loginName: '', domainCode: '' };

/**
 * The path decides which request fails and which requests are counted, so it must match the change
 * itself and not its preparations, such as sending a code. Two rows may share a path, as the name
 * and the picture do, because each test makes a single change.
 */
const changes: [string, string, string, () => Promise<unknown>][] = [
  ['a new login password', 'change/password', CHANGED, changePassword],
  ['a forgotten password', 'modifyPasswordNoOld', '密码修改成功', resetPassword],
  ['a first password', 'modifyPasswordNoOld', '密码修改成功', setFirstPassword],
  [
    'a reading password',
    'user/node_key',
    '设置阅读密码成功',
    () => ask(SystemActions.setDocumentKey({ node_key: readingPassword })),
  ],
  [
    'another reading password',
    'upd_node_key',
    '修改阅读密码成功',
    withReading(() =>
      ask(SystemActions.updateDocumentKey({ old_node_key: readingPassword, new_node_key: 'lesen567' })),
    ),
  ],
  [
    'a reading password that was removed',
    'remove_node_key',
    '移除阅读密码成功',
    withReading(() => ask(SystemActions.removeDocumentKey({ node_key: readingPassword }))),
  ],
  [
    'a reading password that was sent to the phone',
    'reset_node_key',
    '密码已发送至您的手机，请注意查收',
    withReading(() => ask(SystemActions.resetDocumentKey({ mobile: PHONE }))),
  ],
  ['a name', 'user/update', '昵称设置成功', () => ask(SystemActions.updateNickName({ nickname: '王教授' }))],
  ['a picture', 'user/update', '头像设置成功', () => ask(SystemActions.updateAvatar({ id: 'avatar-2' }))],
  ['an e-mail address', 'user/change/email', '绑定新邮箱成功', changeEmail],
  ['another phone', 'user/change/mobile', '绑定新手机号成功，请使用新手机号重新登入', changePhone],
  ['a phone that was removed', 'user/dismissMobile', '手机号解绑成功，请使用其他方式重新登入', removePhone],
  ['a first phone', 'currentUserBindPhone', '绑定手机号成功，请使用新手机号重新登入', bindPhone],
  ['another department', 'updateUserSchool', '修改成功', changeDepartment],
  ['a school that was left', 'deleteUserSchool', '退出成功', leaveSchool],
  [
    'an application to a school',
    'applyUserSchool',
    '申请成功，请等待管理员审核',
    () => applyUserSchool({ ...wish, userId: '9001', schoolId: '3' }),
  ],
];

/**
 * Kept before any test replaces it; the replacement below also calls this one, not itself.
 */
const { fetch } = globalThis;
afterEach(() => {
  globalThis.fetch = fetch;
});
beforeEach(async () => {
  await startAs(PHONE);
  await ask(SystemActions.getAuthStore());
});

describe.each(changes)('%s', (_, path, told, change) => {
  test('is known to hold, though its answer was lost', async () => {
    // The school carries out the change, but the app gets no answer to it.
    await school.fail(path, { unheard: true });
    // Not awaited, because the test is about the message, which may come before or after the
    // change settles.
    void change();
    await toast(told);
  });

  test('is known to hold, though the browser has sent it again and the school refused that', async () => {
    // Plays a browser that repeats a failed request by itself. The first attempt makes the change
    // and loses its answer; the second meets an account that has already changed.
    globalThis.fetch = (...request) => fetch(...request).catch(() => fetch(...request));
    await school.fail(path, { unheard: true });
    void change();
    await toast(told);
    await quiet();
    // Checked again once all is quiet: a late refusal of the second attempt must not replace the
    // message of success.
    expect(select(({ home }) => home.remindSetting.content)).toBe(told);
    // Two requests prove that the repetition took place. With one, the test would pass without
    // having tried its case.
    expect(await school.requests(path)).toHaveLength(2);
  });

  test('is not told as made when the school has not heard of it', async () => {
    // This time the request itself is lost, so the account stays as it was.
    await school.fail(path, { drop: true });
    await change();
    await quiet();
    expect(select(({ home }) => home.remindSetting.content)).toBe(UNREACHABLE);
    // Several of these changes end the sign-in when they succeed. A change that was not made must
    // leave the user signed in.
    expect(session.isLogin).toBe(true);
  });
});

describe('a sign-in that the school has ended', () => {
  test('before the password was to change tells nothing of a new one', async () => {
    await school.tokens(PHONE, 'revoked');
    await changePassword();
    await toast(ENDED);
    // The change never got as far as the school, so the end of the sign-in cannot be its result.
    expect(await school.requests('change/password')).toEqual([]);
  });

  test('tells of the new password also when the line was down for a while after the change', async () => {
    // The delay of 200 ms leaves time to cut the next line, too, while the change is still under
    // way.
    await school.fail('change/password', { unheard: true, ms: 200 });
    const changing = changePassword();
    await until(async () => (await school.requests('change/password')).length);
    // Set only after the change has arrived. From here the app cannot find out at once whether its
    // sign-in still holds.
    await school.fail('oauth2/info', { drop: true, times: 9 });
    await changing;
    // With both lines down the outcome is open, and the user is not signed out on a guess.
    expect(session.isLogin).toBe(true);
    // The next call that reaches the school reveals the ended sign-in. The app must still connect
    // that with its own change and show `CHANGED`, not `ENDED`.
    await SystemApi.authStore();
    await toast(CHANGED);
  });

  test('later on, after a change that never arrived, tells nothing of a new one', async () => {
    hurryTries();
    await school.fail('change/password', { drop: true });
    await changePassword();
    // Waits until the app no longer expects its own change to end the sign-in. Revoking the tokens
    // earlier would look like the result of that change and bring up the wrong message.
    await until(() => session.tellOwnEnd === null);
    await school.tokens(PHONE, 'revoked');
    put(SystemActions.getAuthStore());
    await toast(ENDED);
  });
});
