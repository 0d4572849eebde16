import { quoted } from '#/domain/address';
import type { PageTokens } from '#/domain/webPages';

/**
 * The script that puts the user's tokens into a page's storage. It runs in every page that the user comes to, so it
 * looks where it is: on one of the school's origins, or in the one page that belongs to the app. It compares without
 * calling anything that a foreign page could have replaced. Scripts that follow it may do so: being strict, it can't be
 * read by what they call.
 */
export function tokenScript(tokens: PageTokens, origins: string[], localPage: string) {
  const places = [
    ...origins.map((origin) => `location.origin === ${quoted(origin)}`),
    `location.protocol + "//" + location.host + location.pathname === ${quoted(localPage)}`,
  ];
  const writes = Object.entries(tokens).map(
    ([key, token]) => `localStorage.setItem(${quoted(key)}, ${quoted(token)});`,
  );
  return `"use strict"; if (${places.join(' || ')}) { ${writes.join(' ')} }`;
}
