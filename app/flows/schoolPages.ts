import { addressBelow, noteRoute } from '#/domain/webPages';
import { getApiPrefix, isTest } from '#/net/prefix';
import { select } from '#/session/session';

/** The address of one of the school's pages for phones. */
export const mobilePage = (...path: (string | undefined)[]) => addressBelow(getApiPrefix('base_mobilepage'), ...path);

/** Notes open in a page that travels inside the app, and has to be told the school. */
export const notePage = (fields: Record<string, string | undefined>) =>
  noteRoute({
    ...fields,
    ...(!isTest() && { school_code: select(({ auth }) => auth.schoolConfig.school?.code) ?? '' }),
  });
