import { decrypt } from '../fields';
import { paths } from '../prefixes';
import { type Account, SCHOOL_ID } from '../records/accounts';
import { type School, signIn } from '../school';
import { Bare, type Call, on, open, refuse, service } from '../service';
import { flag, optional, text } from '../shapes';

/** What the app knows itself by: "orvia-app1" and its secret. */
const CLIENT = 'Basic b3J2aWEtYXBwMTo0ZjNjMmExZTlkOGI3YTY1NDQzMzIyMTFmZjAwZWVkZA==';

const KINDS = ['1', '2', '5', '6'] as const;

/** Names the device, or the sign-in is refused. */
function needDevice({ header }: Pick<Call, 'header'>) {
  for (const name of ['mobile-device-id', 'mobile-brand', 'mobile-model']) {
    if (!header(name)) refuse(400, `缺少参数 ${name}`);
  }
}

function accept(school: School, account: Account | undefined, password: string) {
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

export const signInService = service(paths.qmApi, 'qm', {
  'POST user/keyStr': open({}, ({ school, list: kinds }) =>
    kinds.length && kinds.every((kind) => KINDS.includes(kind as never))
      ? kinds.map((kind) => school.fieldKeys[String(kind)])
      : refuse(400, '参数错误'),
  ),
  'POST user/phoneEmailCheckLogin': open(
    { weekNoLoginStatus: flag, phone: optional(text), email: optional(text), password: text },
    (call) => {
      needDevice(call);
      const { school, fields } = call;
      const phone = fields.phone && decrypt(school, '1', fields.phone);
      const email = fields.email && decrypt(school, '2', fields.email);
      if (!phone === !email) return refuse(400, '参数错误');
      const account = school.accounts.find((known) => (phone ? known.phone === phone : known.email === email));
      return accept(school, account, fields.password);
    },
  ),
  'GET user/currentUserInfo': on({}, ({ me }) => ({
    id: me.id,
    authorId: me.authorId,
    nickname: me.nickname,
    realname: me.realname,
    headImageUrl: me.avatar,
    userFileCapacityLevel: me.capacity,
    platformUserRoleInfos: [],
    schoolRoleInfos: me.departments.length
      ? [
          {
            schoolId: SCHOOL_ID,
            schoolInfo: { id: SCHOOL_ID, schoolName: '示范大学' },
            departmentName: me.departments[0]?.departmentName,
            roleDepartmentList: me.departments,
            userRoleInfos: [],
          },
        ]
      : [],
  })),
});

export const tokenService = service(paths.baseApi, 'ov', {
  'POST oauth2/token': open({ grant_type: text, refresh_token: text }, ({ school, fields, header }) => {
    const sign = school.tokens.get(fields.refresh_token);
    const account = school.accounts.find(({ authorId }) => authorId === sign?.account);
    const good = fields.grant_type === 'refresh_token' && header('authorization') === CLIENT;
    if (!good || !account || !sign?.refresh || sign.state !== 'valid') return refuse(40410, 'invalid grant');
    school.tokens.delete(fields.refresh_token);
    return new Bare(signIn(school, account));
  }),
  'POST oauth2/logout': on({}, ({ school, me }) => {
    for (const sign of school.tokens.values()) if (sign.account === me.authorId) sign.state = 'revoked';
  }),
  'GET oauth2/info': on({}, ({ me }) => ({
    info: { avatar: me.avatar, mobile: me.phone ?? '', email: me.email ?? '', username: me.loginName ?? '' },
  })),
});
