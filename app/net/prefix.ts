import type { PrefixKey } from '#/domain/school';
import { session } from '#/session/session';

/** Base address of a service of the chosen school; nothing before a school is chosen. */
export const getApiPrefix = (key: PrefixKey) => session.school_api[key];

/** Only addresses below one of the school's own prefixes are sent the user's tokens. */
export const isSchoolAddress = (address: string) =>
  Object.values(session.school_api).some(
    (prefix) => prefix && address.startsWith(prefix.endsWith('/') ? prefix : `${prefix}/`),
  );
