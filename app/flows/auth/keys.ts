import { AuthActions } from '#/actions';
import { QMApi } from '#/net/api';
import { put } from '#/session/session';
import { every } from '../flow';

/** The keys with which form fields are encrypted, in the order asked for. */
export const keyFlows = () => [
  every(AuthActions.getDesEncryptKey, {
    ask: ({ type }) => QMApi.queryDesEncryptKey(type),
    done: (keys) => put(AuthActions.setDesEncryptKey(keys)),
  }),
];
