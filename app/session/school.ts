import { AuthActions } from '#/actions';
import type { SchoolRecord } from '#/domain/school';
import { storedSchool } from './records';
import { dispatch, session } from './session';

/** Makes this the current school, to which all further requests go. */
export function enterSchool(record: SchoolRecord) {
  session.school_api = record.apis;
  // Each school has keys of its own.
  dispatch(AuthActions.setDesEncryptKey([]));
  dispatch(AuthActions.schoolConfig(record));
}

export async function saveCurrentSchool(record: SchoolRecord) {
  const { school, firstSchool = school.code } = (await storedSchool.read()) ?? record;
  await storedSchool.write({ ...record, firstSchool });
  enterSchool({ ...record, firstSchool });
}
