/** True for any falsy value, and for an object or array without content. */
export const isEmpty = (value: unknown) => !value || (typeof value === 'object' && Object.keys(value).length === 0);

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Parses an object or array from JSON; undefined for any other text. */
export function parseJson(text?: string | null): Record<string, unknown> | undefined {
  try {
    const read: unknown = JSON.parse(text ?? '');
    return read && typeof read === 'object' ? (read as Record<string, unknown>) : undefined;
  } catch {
    return undefined;
  }
}

/** Compares by value. */
export const isEqual = (one: unknown, other: unknown) =>
  one === other || (typeof one !== 'string' && JSON.stringify(one) === JSON.stringify(other));

/** The fields of a form that the user has changed. */
export const changedFields = <Form extends object>(opened: Form, form: Form) =>
  Object.fromEntries(
    Object.entries(form).filter(([field, value]) => !isEqual(value, opened[field as keyof Form])),
  ) as Partial<Form>;
