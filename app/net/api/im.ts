import { service } from '../endpoint';

const messages = service('baseApi_IM');

/** The classroom channel. */
export const IMApi = {
  querySign: messages.get<undefined, { userID: string; userSig: string; SDKAppID?: number }>('message/tim/usersig'),
};
