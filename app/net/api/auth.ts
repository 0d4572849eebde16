import { record } from '#/domain/read';
import { Account } from '#/domain/records';
import { service } from '../endpoint';

const account = service('baseApi');

/** Tokens and the signed-in account. */
export const AuthApi = {
  /** its response has no envelope: `refreshTokens` sends it */
  login: account.post('oauth2/token'),
  logout: account.post<undefined>('oauth2/logout'),
  logInfo: account.get<undefined>('oauth2/info').gives(record({ info: Account }, {})),
  queryUserInfo: account.get('auth/user/info'),
};
