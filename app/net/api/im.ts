import { ImSignature } from '#/domain/records';
import { service } from '../endpoint';

const messages = service('baseApi_IM');

/** The event channel. */
export const IMApi = {
  querySign: messages.get<undefined>('message/tim/usersig').gives(ImSignature),
};
