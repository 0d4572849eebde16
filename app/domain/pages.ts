/**
 * A list with its next page below it. Whatever is new at the head of the list moves the others on, so that the page may
 * begin with some that show already.
 */
export function withPage<Entry>(shown: Entry[], page: Entry[], idOf: (entry: Entry) => string) {
  const known = new Set(shown.map(idOf));
  return [...shown, ...page.filter((entry) => !known.has(idOf(entry)))];
}
