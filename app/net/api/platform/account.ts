import { PlatformUser } from '#/domain/identity';
import { flag, list, or, type Read, record, text } from '#/domain/read';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/** What every way of signing in is answered with. */
const LoginAnswer = record(
  { id: text, authorId: text, token: text, refreshToken: text },
  {
    realname: text,
    headImageUrl: text,
    /** a phone number is bound */
    phoneStatus: flag,
    weakPass: flag,
    passwordExpiredStatus: flag,
  },
);
export type LoginAnswer = Read<typeof LoginAnswer>;

/** Sends a code, or uses one up: a GET that may not be sent twice. */
const ONCE = { changes: true };

/** Accounts: signing in and up, and what proves a phone number or an address. */
export const accountApi = {
  phoneEmailCheckLogin: qm
    .post<{ weekNoLoginStatus: boolean; phone?: string; email?: string; password: string }>(
      'user/phoneEmailCheckLogin',
      { form: 'qmFull' },
    )
    .gives(LoginAnswer),
  /** needs the header `schoolId` */
  vordaLogin: qm
    .post<{ weekNoLoginStatus: boolean; loginName: string; password: string }>('user/checkLogin', { form: 'qmFull' })
    .gives(LoginAnswer),
  /** needs the header `schoolCertify` */
  iAuthLogin: qm
    .post<{ weekNoLoginStatus: boolean; loginName: string; password: string }>('user/unifiedCheckLogin', {
      form: 'qmFull',
    })
    .gives(LoginAnswer),
  getPhoneCheckCode: qm.get<{ action: string; phone: string }>('user/getPhoneCheckCode', ONCE),
  findBackPassword: qm.get<{ email: string }>('user/findBackPassword', ONCE),
  /** a kind of field finds its key by its place, which also a broken one keeps */
  queryDesEncryptKey: qm.post<string[]>('user/keyStr').gives(list(or(text, ''))),
  freeRegister: qm.post<{ phone: string; phoneCheckCode: string; password: string; email: string; agreement: boolean }>(
    'user/freeRegister',
  ),
  verifyPhoneCode: qm.get<{ code: string; phone: string }>('user/verifyPhoneCode', ONCE).gives(text),
  modifyPassword: qm.post<{ authorId: string; newPassWord: string }>('user/modifyPasswordNoOld'),
  getUserInfo: qm.get<undefined>('user/currentUserInfo').gives(PlatformUser),
  userUpdate: qm
    .post<{ nickname?: string; avatar?: string }>('user/update', {
      form: 'ov',
    })
    .mayGive(record({}, { nickname: text, avatar: text })),
  changeMobile: qm.post<{ code: string; mobile: string }>('user/change/mobile', { form: 'ov' }),
  changeMobileValidate: qm.post<{ mobile: string; passWord: string }>('user/change/mobile/validate', { form: 'ov' }),
  changePassword: qm.post<{ old_password: string; new_password: string }>('user/change/password', { form: 'ov' }),
  changeEmail: qm.post<{ code: string; email: string }>('user/change/email', { form: 'ov' }),
  changeEmailValidate: qm.post<{ passWord: string }>('user/change/email/validate', { form: 'ov' }),
  verifyCode: qm
    .get<{ mobile: string; code: string; action: string }>('user/verify_code', { form: 'ov', ...ONCE })
    .gives(record({ isOk: flag }, {})),
  currentUserBindPhone: qm.get<{ phone: string; code: string }>('user/currentUserBindPhone', {
    form: 'qmFull',
    ...ONCE,
  }),
  scanLoginCodeConfirm: qm.get<{ indCode: string }>('user/scanLoginCodeConfirm', ONCE),
  scanLoginSendIndCode: qm.get<{ indCode: string; status: number }>('user/scanLoginSendIndCode', ONCE),
  /** May the number be bound or removed? `msg` gives the reason, or a notice to confirm first. */
  checkChangeMobile: qm.get<{ phone: string }>('user/checkChangeMobile').gives(record({ status: flag }, { msg: text })),
  dismissMobile: qm.post<{ passWord: string }>('user/dismissMobile'),
  /** needs the header `schoolId`, which may be empty */
  sysFeedback: qm.post<{ attachmentId: string; content: string; title: string; phone: string }>('sysFeedback/'),
  idAuthSysConfig: qm.get('sysConfig/getWebCasUrl'),
};
