/** Comparator for ascending order. */
export const compare = <Value extends string | number>(a: Value, b: Value) => (a < b ? -1 : a > b ? 1 : 0);

/** Sorts records by a time that the server wrote, latest first; those without one come last. */
export const latestFirst =
  <Field extends string>(field: Field) =>
  (a: Partial<Record<Field, string>>, b: Partial<Record<Field, string>>) =>
    compare(b[field] ?? '', a[field] ?? '');

export type Order = 'asc' | 'desc';

/** A sorted copy; the sort is stable. A missing field counts as the greatest value: last in `asc`, first in `desc`. */
export function sortedBy<Field extends string, Entry extends Partial<Record<Field, string | number>>>(
  entries: Entry[],
  field: Field,
  order: Order,
) {
  const ascending = (a: Entry, b: Entry) => {
    const [one, other] = [a[field], b[field]];
    if (one === undefined || other === undefined) return Number(one === undefined) - Number(other === undefined);
    return compare<string | number>(one, other);
  };
  return [...entries].sort(order === 'asc' ? ascending : (a, b) => ascending(b, a));
}

/** Entries in the order in which they are shown already, new ones last: rows that move would be hard to find or hit. */
export function inShownOrder<Entry>(entries: Entry[], shown: Entry[], idOf: (entry: Entry) => string) {
  const places = new Map(shown.map((entry, place) => [idOf(entry), place]));
  const placeOf = (entry: Entry) => places.get(idOf(entry)) ?? shown.length;
  return [...entries].sort((a, b) => placeOf(a) - placeOf(b));
}
