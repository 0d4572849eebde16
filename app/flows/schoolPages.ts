import { addressBelow } from '#/domain/webPages';
import { getApiPrefix } from '#/net/prefix';

/** The address of one of the school's pages for phones. */
export const mobilePage = (...path: (string | undefined)[]) => addressBelow(getApiPrefix('base_mobilepage'), ...path);
