import { toScriptLiteral } from '#/domain/address';
import type { PageTokens } from '#/domain/webPages';

/**
 * The script that writes the user's tokens into a page's storage. It runs in every page that the user navigates to, so
 * it first checks that the page belongs to the school or is the app's own. The check calls no function that a foreign
 * page could have replaced. Strict mode keeps functions that are called later from reading this script by `caller`.
 */
export function tokenScript(tokens: PageTokens, origins: string[], localPage: string) {
  const conditions = [
    ...origins.map((origin) => `location.origin === ${toScriptLiteral(origin)}`),
    `location.protocol + "//" + location.host + location.pathname === ${toScriptLiteral(localPage)}`,
  ];
  const writes = Object.entries(tokens).map(
    ([key, token]) => `localStorage.setItem(${toScriptLiteral(key)}, ${toScriptLiteral(token)});`,
  );
  return `"use strict"; if (${conditions.join(' || ')}) { ${writes.join(' ')} }`;
}
