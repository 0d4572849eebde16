/** Sorts upwards; equal ones stay as they are. */
export const compare = <Value extends string | number>(a: Value, b: Value) => (a < b ? -1 : a > b ? 1 : 0);

/** Sorts records by a time that the server wrote, latest first; those without one come last. */
export const latestFirst =
  <Field extends string>(field: Field) =>
  (a: Partial<Record<Field, string>>, b: Partial<Record<Field, string>>) =>
    compare(b[field] ?? '', a[field] ?? '');

export type Order = 'asc' | 'desc';

/** A sorted copy; equal ones keep their places. What lacks the field stands at the upper end: last in `asc`. */
export function sortedBy<Field extends string, Entry extends Partial<Record<Field, string | number>>>(
  entries: Entry[],
  field: Field,
  order: Order,
) {
  const upwards = (a: Entry, b: Entry) => {
    const [one, other] = [a[field], b[field]];
    if (one === undefined || other === undefined) return Number(one === undefined) - Number(other === undefined);
    return compare<string | number>(one, other);
  };
  return [...entries].sort(order === 'asc' ? upwards : (a, b) => upwards(b, a));
}
