import { AuthActions } from '#/actions';
import type { User } from '#/domain/records';
import type { SchoolRecord } from '#/domain/school';
import { replace, slice } from './slice';

/** The signed-in user and their school. */
export type AuthState = {
  user: Partial<User>;
  /** Keys for form fields: of phone numbers, e-mail addresses, passwords and login names. */
  desKey: string[];
  schoolConfig: Partial<SchoolRecord>;
};
const initial: AuthState = { user: {}, desKey: [], schoolConfig: {} };

export const auth = slice(initial, (on) => {
  on(AuthActions.setUser, replace('user'));
  on(AuthActions.setDesEncryptKey, replace('desKey'));
  on(AuthActions.schoolConfig, replace('schoolConfig'));
  on(AuthActions.initAuthState, ({ schoolConfig }) => ({ ...initial, schoolConfig }));
});
