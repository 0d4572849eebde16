/*
 * Exchanges credentials for a pair of tokens, and later renews or revokes them. The sign-in routes
 * decrypt what the client sent, look up one account and pass it to `accept`, which checks the
 * password and has `signIn` issue the tokens. The refresh route finds the old token in
 * `school.tokens` and issues a new pair for the same device. Signing out marks entries in that
 * same map as revoked, so the state of an entry has to be looked at before it is used.
 */
import { decrypt } from '../fields';
import { paths } from '../prefixes';
import type { Account } from '../records/accounts';
import { departmentName, schoolOf, schools } from '../records/schools';
import { refuse } from '../refusal';
import { type School, signIn } from '../school';
import { Bare, type Call, on, open, service } from '../service';
import { flag, optional, text } from '../shapes';

/** The app's client id "orvia-app1" and its secret. */
const CLIENT = 'Basic b3J2aWEtYXBwMTo0ZjNjMmExZTlkOGI3YTY1NDQzMzIyMTFmZjAwZWVkZA==';

/**
 * The kinds of field that a client may ask keys for. Below, '1' decrypts a phone number, '2' an
 * email address, '5' a password and '6' a login name. An empty list or one unknown kind refuses
 * the whole request, so `['1', '9']` gets no key at all.
 */
const KINDS = ['1', '2', '5', '6'] as const;

/** A header without which a sign-in is refused. */
const need = ({ header }: Pick<Call, 'header'>, name: string) => header(name) || refuse(400, `缺少参数 ${name}`);

/** Signs in the one of these people who has the password. */
function accept(call: Pick<Call, 'school' | 'header'>, account: Account | undefined, password: string) {
  // The device headers are checked before the account, so a request without them gets 400 even if
  // the password is wrong too.
  for (const name of ['mobile-device-id', 'mobile-brand', 'mobile-model']) need(call, name);
  const { school } = call;
  // An unknown account and a wrong password give the same answer, so the client can't tell which
  // of the two it was.
  if (!account || account.password !== decrypt(school, '5', password)) return refuse(40410, '账号或密码错误');
  const { access_token: token, refresh_token: refreshToken } = signIn(school, account);
  return {
    id: account.id,
    authorId: account.authorId,
    realname: account.realname,
    headImageUrl: account.avatar,
    token,
    refreshToken,
    phoneStatus: Boolean(account.phone),
    weakPass: account.weakPass,
    passwordExpiredStatus: account.passwordExpired,
  };
}

/** Who has this number or name at a school. */
function atSchool(school: School, schoolId: string | undefined, loginName: string) {
  const name = decrypt(school, '6', loginName);
  // A login name counts only together with its school: the same name may stand at two schools for
  // two people. If no place matches, no account is found either, and `accept` turns that into its
  // ordinary refusal.
  const place = school.places.find((known) => known.schoolId === schoolId && known.loginName === name);
  return school.accounts.find(({ id }) => id === place?.userId);
}

const schoolLogin = { weekNoLoginStatus: flag, loginName: text, password: text };

export const signInService = service(paths.qmApi, 'qm', {
  'POST user/keyStr': open({}, ({ school, list: kinds }) =>
    kinds.length && kinds.every((kind) => KINDS.includes(kind as never))
      ? kinds.map((kind) => school.fieldKeys[String(kind)])
      : refuse(400, '参数错误'),
  ),
  'POST user/phoneEmailCheckLogin': open(
    { weekNoLoginStatus: flag, phone: optional(text), email: optional(text), password: text },
    (call) => {
      const { school, fields } = call;
      const phone = fields.phone && decrypt(school, '1', fields.phone);
      const email = fields.email && decrypt(school, '2', fields.email);
      // Exactly one of the two must be given. The negated values are equal both when neither is
      // there and when both are, and either case is refused.
      if (!phone === !email) return refuse(400, '参数错误');
      const account = school.accounts.find((known) => (phone ? known.phone === phone : known.email === email));
      return accept(call, account, fields.password);
    },
  ),
  'POST user/checkLogin': open(schoolLogin, (call) => {
    const { school, fields } = call;
    return accept(call, atSchool(school, need(call, 'schoolId'), fields.loginName), fields.password);
  }),
  /** The school's own authentication; here it knows the same names and passwords. */
  'POST user/unifiedCheckLogin': open(schoolLogin, (call) => {
    const { school, fields } = call;
    const certify = need(call, 'schoolCertify');
    // Only schools with `cas` set can be found by their certificate. An unknown one leaves `found`
    // undefined, so no place matches and the sign-in ends in the refusal for a wrong account.
    const found = schools.find(({ schoolCertify, cas }) => cas && schoolCertify === certify);
    return accept(call, atSchool(school, found?.id, fields.loginName), fields.password);
  }),
  'GET user/currentUserInfo': on({}, ({ school, me, header }) => ({
    id: me.id,
    authorId: me.authorId,
    nickname: me.nickname,
    realname: me.realname,
    headImageUrl: me.avatar,
    token: header('authorization')?.replace('Bearer ', ''),
    userFileCapacityLevel: me.capacity,
    platformUserRoleInfos: [],
    schoolRoleInfos: school.places
      .filter(({ userId }) => userId === me.id)
      .map(({ schoolId, departmentCode }) => ({
        schoolId,
        schoolInfo: { id: schoolId, schoolName: schoolOf(schoolId)?.schoolName },
        departmentName: departmentName(departmentCode),
        roleDepartmentList: me.departments,
        userRoleInfos: me.management,
      })),
  })),
});

export const tokenService = service(paths.baseApi, 'ov', {
  'POST oauth2/token': open({ grant_type: text, refresh_token: text }, ({ school, fields, header }) => {
    const sign = school.tokens.get(fields.refresh_token);
    // A token records its owner by `authorId`, not by the account's `id`.
    const account = school.accounts.find(({ authorId }) => authorId === sign?.account);
    const good = fields.grant_type === 'refresh_token' && header('authorization') === CLIENT;
    // The entry has to be marked as a refresh token, so an access token from the same map can't be
    // used to get new ones. A wrong grant type, an unknown token and a revoked one all get the
    // same refusal.
    if (!good || !account || !sign?.refresh || sign.state !== 'valid') return refuse(40410, 'invalid grant');
    // The old refresh token stays valid, in case the app was closed before it got this response.
    return new Bare(signIn(school, account, sign.device));
  }),
  'POST oauth2/logout': on({}, ({ school, me, header }) => {
    const token = header('authorization')?.replace('Bearer ', '') ?? '';
    endSignIns(school, me, school.tokens.get(token)?.device);
  }),
  'GET oauth2/info': on({}, ({ me }) => ({
    info: { avatar: me.avatar, mobile: me.phone ?? '', email: me.email ?? '', username: me.loginName ?? '' },
  })),
});

/** Revokes all tokens of a user, or of one of their devices. */
export function endSignIns(school: School, { authorId }: Account, device?: string) {
  // Entries are marked and stay in the map. Access and refresh tokens are treated alike, so a
  // device loses both; without a device, the user's tokens on all devices are revoked.
  for (const sign of school.tokens.values()) {
    if (sign.account === authorId && (!device || sign.device === device)) sign.state = 'revoked';
  }
}
