import { withFields } from '#/domain/webPages';
import { readState } from '#/session/session';
import { isTest } from './prefix';

/** The way to a page that travels inside the app: "#/note?node_id=1&&school_code=demo". */
export const localPath = (page: string, fields: Record<string, string | undefined> = {}) =>
  withFields(`#/${page}`, {
    ...fields,
    school_code: isTest() ? undefined : (readState(({ auth }) => auth.schoolConfig.school?.code) ?? ''),
  });
