import { withPageFields } from '#/domain/webPages';
import { readState } from '#/session/session';
import { isTest } from './prefix';

/** The route of a web page bundled with the app: "#/note?node_id=1&&school_code=demo". */
export const localPath = (page: string, fields: Record<string, string | undefined> = {}) =>
  withPageFields(`#/${page}`, {
    ...fields,
    school_code: isTest() ? undefined : (readState(({ auth }) => auth.schoolConfig.school?.code) ?? ''),
  });
