/** Sorts upwards; equal ones stay as they are. */
export const compare = <Value extends string | number>(a: Value, b: Value) => (a < b ? -1 : a > b ? 1 : 0);

/** Sorts records by a time that the server wrote, latest first; those without one come last. */
export const latestFirst =
  <Field extends string>(field: Field) =>
  (a: Partial<Record<Field, string>>, b: Partial<Record<Field, string>>) =>
    compare(b[field] ?? '', a[field] ?? '');
