import { AuthActions } from '#/actions';
import type { SchoolRecord } from '#/domain/school';
import { keptSchool } from './records';
import { dispatch, session } from './session';

/** From here on every request goes to this school. */
export function enterSchool(record: SchoolRecord) {
  session.school_api = record.apis;
  // Each school hands out keys of its own.
  dispatch(AuthActions.setDesEncryptKey([]));
  dispatch(AuthActions.schoolConfig(record));
}

export async function saveCurrentSchool(record: SchoolRecord) {
  await keptSchool.write(record);
  enterSchool(record);
}
