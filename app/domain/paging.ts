/**
 * Appends the next page to a list. New entries at the head of the list shift the others, so the page may repeat some
 * that are already shown.
 */
export function appendPage<Entry>(shown: Entry[], page: Entry[], idOf: (entry: Entry) => string) {
  const known = new Set(shown.map(idOf));
  return [...shown, ...page.filter((entry) => !known.has(idOf(entry)))];
}
