import { PlatformUser } from '#/domain/identity';
import { flag, list, type Read, record, text, withDefault } from '#/domain/read';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/** The response to every way of signing in. */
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

/** For a GET that sends a code or uses one up: it must not be retried. */
const NO_RETRY = { changes: true };

/** Accounts: sign-in, sign-up and verification codes. */
export const accountApi = {
  phoneEmailCheckLogin: qm
    .post<{ weekNoLoginStatus: boolean; phone?: string; email?: string; password: string }>(
      'user/phoneEmailCheckLogin',
      { envelope: 'qmFull' },
    )
    .gives(LoginAnswer),
  /** needs the header `schoolId` */
  vordaLogin: qm
    .post<{ weekNoLoginStatus: boolean; loginName: string; password: string }>('user/checkLogin', {
      envelope: 'qmFull',
    })
    .gives(LoginAnswer),
  /** needs the header `schoolCertify` */
  iAuthLogin: qm
    .post<{ weekNoLoginStatus: boolean; loginName: string; password: string }>('user/unifiedCheckLogin', {
      envelope: 'qmFull',
    })
    .gives(LoginAnswer),
  getPhoneCheckCode: qm.get<{ action: string; phone: string }>('user/getPhoneCheckCode', {
    ...NO_RETRY,
    isSilent: true,
  }),
  findBackPassword: qm.get<{ email: string }>('user/findBackPassword', NO_RETRY),
  /** each kind of field has its key at a fixed index, so a broken key must not shift the others */
  queryDesEncryptKey: qm.post<string[]>('user/keyStr').gives(list(withDefault(text, ''))),
  freeRegister: qm.post<{ phone: string; phoneCheckCode: string; password: string; email: string; agreement: boolean }>(
    'user/freeRegister',
  ),
  verifyPhoneCode: qm.get<{ code: string; phone: string }>('user/verifyPhoneCode', NO_RETRY).gives(text),
  modifyPassword: qm.post<{ authorId: string; newPassWord: string }>('user/modifyPasswordNoOld'),
  getUserInfo: qm.get<undefined>('user/currentUserInfo', { isSilent: true }).gives(PlatformUser),
  userUpdate: qm
    .post<{ nickname?: string; avatar?: string }>('user/update', {
      envelope: 'ov',
    })
    .mayGive(record({}, { nickname: text, avatar: text })),
  changeMobile: qm.post<{ code: string; mobile: string }>('user/change/mobile', { envelope: 'ov' }),
  changeMobileValidate: qm.post<{ mobile: string; passWord: string }>('user/change/mobile/validate', {
    envelope: 'ov',
  }),
  changePassword: qm.post<{ old_password: string; new_password: string }>('user/change/password', { envelope: 'ov' }),
  changeEmail: qm.post<{ code: string; email: string }>('user/change/email', { envelope: 'ov' }),
  changeEmailValidate: qm.post<{ passWord: string }>('user/change/email/validate', { envelope: 'ov' }),
  verifyCode: qm
    .get<{ mobile: string; code: string; action: string }>('user/verify_code', { envelope: 'ov', ...NO_RETRY })
    .gives(record({ isOk: flag }, {})),
  currentUserBindPhone: qm.get<{ phone: string; code: string }>('user/currentUserBindPhone', {
    envelope: 'qmFull',
    ...NO_RETRY,
  }),
  scanLoginCodeConfirm: qm.get<{ indCode: string }>('user/scanLoginCodeConfirm', NO_RETRY),
  scanLoginSendIndCode: qm.get<{ indCode: string; status: number }>('user/scanLoginSendIndCode', NO_RETRY),
  /** May the number be bound or removed? `msg` gives the reason, or a notice to confirm first. */
  checkChangeMobile: qm.get<{ phone: string }>('user/checkChangeMobile').gives(record({ status: flag }, { msg: text })),
  dismissMobile: qm.post<{ passWord: string }>('user/dismissMobile'),
  /** needs the header `schoolId`, which may be empty */
  sysFeedback: qm.post<{ attachmentId: string; content: string; title: string; phone: string }>('sysFeedback/'),
  idAuthSysConfig: qm.get('sysConfig/getWebCasUrl'),
};
