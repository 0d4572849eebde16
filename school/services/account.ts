/*
 * Answers requests about a person's own account: registering, passwords, phone and e-mail,
 * confirming a web sign-in, feedback, and the separate reading password with its avatar settings.
 * Changes of phone, e-mail or password are first proved by a texted code, the current password or
 * a token, and then written straight into the account record. Codes take one path: sendText stores
 * them by plain phone number, and needCode compares with the newest. A failed check throws through
 * refuse, so steps after it don't run, and the checks must stay before the writes.
 */
import { createHash, randomInt } from 'node:crypto';
import { decrypt, decryptReading } from '../fields';
import { paths } from '../prefixes';
import { type Account, newAccount } from '../records/accounts';
import { refuse } from '../refusal';
import { type School, signIn } from '../school';
import { type Caller, on, open, type Row, service } from '../service';
import { anyText, flag, number, oneOf, optional, text } from '../shapes';
import { endSignIns } from './signIn';

/* Text messages are printed to the console, since they can't leave this machine. */

function sendText(school: School, phone: string, content: string) {
  // Appends, so the newest text is last, where isCode looks. A phone's first text starts the list.
  school.codes.set(phone, [...(school.codes.get(phone) ?? []), content]);
  // Jest sets this variable in its workers, so test runs stay quiet and can read the texts from
  // `codes` instead.
  if (!process.env.JEST_WORKER_ID) console.log(`短信 ${phone}：${content}`);
}
/**
 * The number runs from 0 to 999999 and is padded to six digits: 4711 goes out as 004711.
 */
const sendCode = (school: School, phone: string) =>
  sendText(school, phone, String(randomInt(1_000_000)).padStart(6, '0'));
/**
 * Just the newest text counts: after 111111 and then 222222, the first is refused. A phone without
 * texts yields undefined, which equals no code.
 */
const isCode = (school: School, phone: string, code: string) => school.codes.get(phone)?.at(-1) === code;
/**
 * Gives true or throws, so callers can use it as a plain statement.
 */
const needCode = (school: School, phone: string, code: string) =>
  isCode(school, phone, code) || refuse(5100031, '验证码不正确或已失效');

/**
 * Expects the plain number; encrypted fields have to be decrypted before.
 */
const byPhone = (school: School, phone: string) => school.accounts.find((account) => account.phone === phone);
const ONLY_WAY = '手机号是唯一的登录方式，不能移除';
/**
 * Places refer to people by the account's `id`, not by `authorId`.
 */
const signsInWithoutPhone = ({ school, me }: Caller) =>
  Boolean(me.email) || school.places.some(({ userId, loginName }) => userId === me.id && loginName);

/** A phone number that somebody else has can't be bound, unless they belong to no school: then they lose it. */
const holder = ({ school, me }: Caller, phone: string) => {
  const other = byPhone(school, phone);
  // The caller's own number has no other holder, so binding it again passes.
  return other && other !== me ? other : undefined;
};

/**
 * Callers check the code first; this decides only whether the number is free to take.
 */
function bind(call: Caller, phone: string) {
  const other = holder(call, phone);
  if (other?.departments.length) return refuse(5100032, '该手机号已被其他账号绑定');
  // Cleared before the number is given to the caller, so that two accounts don't share it and
  // byPhone can't find the old holder.
  if (other) other.phone = undefined;
  call.me.phone = phone;
  return true;
}

function needPassword({ school, me }: Caller, passWord: string) {
  // The password arrives encrypted with the key of kind 5, while the account keeps it as plain
  // text, so it is decrypted before comparing.
  if (decrypt(school, '5', passWord) !== me.password) refuse(5100033, '密码错误');
}

/**
 * Takes the password already decrypted. Both warning flags are cleared with it, and endSignIns
 * runs last, once the new password is in place.
 */
function setPassword(school: School, account: Account, password: string) {
  Object.assign(account, { password, weakPass: false, passwordExpired: false });
  endSignIns(school, account);
}

/** Some paths of this family answer in the other one's envelope. */
const ov = (row: Row): Row => ({ ...row, form: 'ov' });

/**
 * Rows answer in the `qm` envelope unless wrapped in `ov`. A row that returns nothing still
 * succeeds, with null as its result.
 */
export const accountService = service(paths.qmApi, 'qm', {
  'GET user/getPhoneCheckCode': open(
    { action: oneOf('register', 'reset', 'changeMobile'), phone: text },
    ({ school, fields }) => {
      // Codes are kept under the plain number, so it must be decrypted before sending as well as
      // before checking.
      const phone = decrypt(school, '1', fields.phone);
      const known = byPhone(school, phone);
      // A reset needs an account with this number and registering needs there to be none;
      // changeMobile passes either way, since bind settles conflicts later.
      if (fields.action === 'reset' && !known) refuse(5100030, '该手机号尚未绑定账号');
      if (fields.action === 'register' && known) refuse(5100034, '该手机号已注册');
      sendCode(school, phone);
    },
  ),
  'GET user/findBackPassword': open({ email: text }, ({ school, fields }) => {
    if (!school.accounts.some(({ email }) => email === fields.email)) refuse(5100035, '该邮箱尚未绑定账号');
  }),
  'POST user/freeRegister': open(
    { phone: text, phoneCheckCode: text, password: text, email: text, agreement: flag },
    ({ school, fields }) => {
      const phone = decrypt(school, '1', fields.phone);
      const email = decrypt(school, '2', fields.email);
      const password = decrypt(school, '5', fields.password);
      // All checks come before the account is added, so a refused registration leaves no trace in
      // the accounts.
      needCode(school, phone, fields.phoneCheckCode);
      if (!fields.agreement) refuse(400, '请先同意用户协议');
      if (byPhone(school, phone)) refuse(5100034, '该手机号已注册');
      if (school.accounts.some((account) => account.email === email)) refuse(5100036, '该邮箱已注册');
      // The last four digits make the name: a number ending in 1234 gives 用户1234.
      const name = `用户${phone.slice(-4)}`;
      school.accounts.push(
        newAccount(school.accounts.length, { phone, email, password, nickname: name, realname: name }),
      );
    },
  ),
  /** Gives a token for the account whose phone received the code. */
  'GET user/verifyPhoneCode': open({ code: text, phone: text }, ({ school, fields }) => {
    const phone = decrypt(school, '1', fields.phone);
    const account = byPhone(school, phone) ?? refuse(5100030, '该手机号尚未绑定账号');
    needCode(school, phone, fields.code);
    // Without a device given, signIn starts a new one. The access token lets the person call
    // modifyPasswordNoOld, which asks for no old password.
    return signIn(school, account).access_token;
  }),
  'POST user/modifyPasswordNoOld': on({ authorId: text, newPassWord: text }, ({ school, me, fields }) => {
    // The id sent along must be that of the token's owner; nobody can name another account here.
    if (fields.authorId !== me.authorId) refuse(403, '没有权限');
    setPassword(school, me, decrypt(school, '5', fields.newPassWord));
  }),
  'GET user/currentUserBindPhone': on({ phone: text, code: text }, (call) => {
    const phone = decrypt(call.school, '1', call.fields.phone);
    needCode(call.school, phone, call.fields.code);
    return bind(call, phone);
  }),
  'GET user/checkChangeMobile': on({ phone: text }, (call) => {
    const phone = decrypt(call.school, '1', call.fields.phone);
    // Sending one's own number asks whether it can be given up, which depends on another way to
    // sign in.
    if (phone === call.me.phone) {
      return signsInWithoutPhone(call) ? { status: true, msg: '' } : { status: false, msg: ONLY_WAY };
    }
    const other = holder(call, phone);
    if (!other) return { status: true, msg: '' };
    // Foretells what bind would do, without changing anything: a holder in a school blocks it, one
    // without departments would lose the number.
    return other.departments.length
      ? { status: false, msg: '该手机号已被其他账号绑定' }
      : { status: true, msg: '该手机号已注册为自由用户，继续后原账号将不能再用它登录' };
  }),
  'POST user/dismissMobile': on({ passWord: text }, (call) => {
    needPassword(call, call.fields.passWord);
    call.me.phone = undefined;
  }),

  'POST user/update': ov(
    on({ nickname: optional(text), avatar: optional(text) }, ({ me, fields: { nickname, avatar } }) => {
      // Exactly one of the two must be given: both or neither make the sides equal and are
      // refused.
      if (!nickname === !avatar) refuse(400, '参数错误');
      Object.assign(me, nickname ? { nickname } : { avatar });
      return { nickname: me.nickname, avatar: me.avatar };
    }),
  ),
  'POST user/change/password': ov(
    on({ old_password: text, new_password: text }, (call) => {
      needPassword(call, call.fields.old_password);
      setPassword(call.school, call.me, decrypt(call.school, '5', call.fields.new_password));
    }),
  ),
  'GET user/verify_code': ov(
    on({ mobile: text, code: text, action: text }, ({ school, fields }) => ({
      isOk: isCode(school, fields.mobile, fields.code),
    })),
  ),
  /** The new address is proved by a code that goes to the phone. */
  'POST user/change/email/validate': ov(
    on({ passWord: text }, (call) => {
      needPassword(call, call.fields.passWord);
      sendCode(call.school, call.me.phone ?? refuse(5100037, '账号未绑定手机'));
    }),
  ),
  'POST user/change/email': ov(
    on({ code: text, email: text }, ({ school, me, fields }) => {
      needCode(school, me.phone ?? '', fields.code);
      // The caller is left out, so confirming the address they already have is no conflict.
      if (school.accounts.some((other) => other !== me && other.email === fields.email)) {
        refuse(5100036, '该邮箱已注册');
      }
      me.email = fields.email;
    }),
  ),
  'POST user/change/mobile/validate': ov(
    on({ mobile: text, passWord: text }, (call) => {
      needPassword(call, call.fields.passWord);
      // The code goes to the new number, not the current one, which proves that the caller can
      // read its messages. Here the number comes unencrypted.
      sendCode(call.school, call.fields.mobile);
    }),
  ),
  'POST user/change/mobile': ov(
    on({ code: text, mobile: text }, (call) => {
      needCode(call.school, call.fields.mobile, call.fields.code);
      bind(call, call.fields.mobile);
    }),
  ),

  /** A web page shows a code and waits until somebody who is signed in on a phone has scanned and confirmed it. */
  'GET user/scanLoginCodeConfirm': on({ indCode: text }, ({ school, me, fields }) => {
    const waiting = school.webSignIns.find(({ id }) => id === fields.indCode);
    // An unknown id is refused like a used one. Only `open` can become `scanned`, so a second scan
    // fails.
    if (waiting?.state !== 'open') return refuse(5100038, '二维码已失效，请刷新后重试');
    Object.assign(waiting, { state: 'scanned', userId: me.id });
  }),
  'GET user/scanLoginSendIndCode': on({ indCode: text, status: number }, ({ school, me, fields }) => {
    // Whoever scanned must also confirm, hence the match on userId.
    const scanned = school.webSignIns.find(({ id, userId }) => id === fields.indCode && userId === me.id);
    if (scanned?.state !== 'scanned') return refuse(5100038, '二维码已失效，请刷新后重试');
    // Status 0 confirms and any other number cancels. Either way the state leaves `scanned`, so a
    // repeated request is refused.
    scanned.state = fields.status === 0 ? 'confirmed' : 'cancelled';
  }),

  'POST sysFeedback/': on(
    { attachmentId: anyText, content: text, title: text, phone: anyText },
    ({ school, me, fields, header }) => {
      // Only the header's presence is checked, not its value.
      if (header('schoolId') === undefined) refuse(400, '缺少参数 schoolId');
      school.feedback.push({ userId: me.id, ...fields });
    },
  ),
});

const MINUTE_MS = 60_000;
const digest = (password: string) => createHash('md5').update(password).digest('hex');
/**
 * Compares digests, since the account keeps no plain reading password. The caller chooses the
 * code: 30422 when removing, 30444 when changing.
 */
const needReading = ({ node_key }: Account, password: string, code: number) =>
  digest(decryptReading(password)) === node_key || refuse(code, 'node_key is wrong');

/** The account with the resource service: the reading password, and pictures to choose from. */
export const profileService = service(paths.baseApi_inner, 'ov', {
  'GET auth/store': on({}, ({ me }) => ({
    auth: { user: { id: me.authorId, node_key: me.node_key || null }, profile: { preferences: { notebook: {} } } },
  })),
  'PUT auth/user/node_key': on({ node_key: text }, ({ me, fields }) => {
    me.node_key = digest(decryptReading(fields.node_key));
    return { id: me.authorId, node_key: me.node_key };
  }),
  'PUT auth/user/remove_node_key': on({ node_key: text }, ({ me, fields }) => {
    needReading(me, fields.node_key, 30422);
    me.node_key = '';
  }),
  'PUT auth/user/upd_node_key': on({ old_node_key: text, new_node_key: text }, ({ me, fields }) => {
    needReading(me, fields.old_node_key, 30444);
    me.node_key = digest(decryptReading(fields.new_node_key));
    return { node_key: me.node_key };
  }),
  /** Sends a new password to the phone, one a minute. */
  'POST auth/user/reset_node_key': on({ mobile: text }, ({ school, me, fields }) => {
    if (fields.mobile !== me.phone) refuse(400, 'mobile is wrong');
    // Someone who has never reset counts from 0 and passes. After a reset, 59,999 ms is too soon
    // and 60,000 ms is enough.
    if (Date.now() - (me.readingReset ?? 0) < MINUTE_MS) refuse(500, 'too many messages');
    const password = String(randomInt(100_000_000)).padStart(8, '0');
    sendText(school, fields.mobile, password);
    // The password was generated here, so it is digested without decrypting. The time is saved
    // with it to start the next minute's wait.
    Object.assign(me, { node_key: digest(password), readingReset: Date.now() });
    return { node_key: me.node_key };
  }),
  'GET auth/user/avatar/setting': on({}, ({ me }) => ({
    default_avatars: ['avatar-1', 'avatar-2', 'avatar-3', 'avatar-4'].map((file_id) => ({ file_id, is_system: true })),
    latest_setting_avatar: me.latestAvatar
      ? { file_id: me.latestAvatar, is_system: me.latestAvatar.startsWith('avatar-') }
      : {},
  })),
  'PUT auth/user/latest/avatar': on({ file_id: text }, ({ me, fields }) => {
    // The prefix of this id later decides `is_system`: avatar-2 is reported as true, an id without
    // `avatar-` in front as false.
    me.latestAvatar = fields.file_id;
  }),
});
