/** Sorts records by a time that the server wrote, latest first; equal ones stay as they are. */
export const latestFirst =
  <Field extends string>(field: Field) =>
  (a: Record<Field, string>, b: Record<Field, string>) =>
    a[field] < b[field] ? 1 : a[field] > b[field] ? -1 : 0;
