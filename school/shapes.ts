/** What a request must hold. A check reads one field and gives nothing for a value that it refuses. */
export type Check<T> = { read(value: unknown, asText: boolean): T | undefined; optional?: true };
export type Shape = Record<string, Check<unknown>>;
export type Fields<S extends Shape> = { [Name in keyof S]: S[Name] extends Check<infer T> ? T : never };

/** Fields of an address or a form are texts; in a JSON body a number has to be a number. */
const check = <T>(read: (value: unknown, asText: boolean) => T | undefined): Check<T> => ({ read });

export const text = check((value) => (typeof value === 'string' && value !== '' ? value : undefined));
/** A text that may be empty. */
export const anyText = check((value) => (typeof value === 'string' ? value : undefined));
/** Texts joined by commas. */
export const joined = check((value) => text.read(value, false)?.split(','));
export const number = check((value, asText) => {
  const read = asText && typeof value === 'string' && /^-?\d+(\.\d+)?$/.test(value) ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined;
});
export const flag = check((value, asText) => {
  if (asText && (value === 'true' || value === 'false')) return value === 'true';
  return typeof value === 'boolean' ? value : undefined;
});
/** Any JSON record. */
export const record = check((value) =>
  value && typeof value === 'object' && !Array.isArray(value) ? (value as Record<string, unknown>) : undefined,
);
/** The same, sent as a text. */
export const json = check((value) => {
  try {
    return record.read(JSON.parse(String(value)), false);
  } catch {
    return undefined;
  }
});
export const list = <T>(of: Check<T>): Check<T[]> =>
  check((value, asText) => {
    if (!Array.isArray(value)) return undefined;
    const read = value.map((entry) => of.read(entry, asText));
    return read.includes(undefined) ? undefined : (read as T[]);
  });
export const oneOf = <const T extends string | number>(...values: T[]): Check<T> =>
  check((value, asText) => values.find((allowed) => allowed === value || (asText && String(allowed) === value)));
export const optional = <T>(of: Check<T>): Check<T | undefined> => ({ read: of.read, optional: true });

/** The fields of a request as its shape wants them, or the names of those that are missing or wrong. */
export function readFields<S extends Shape>(
  shape: S,
  sent: Record<string, unknown>,
  asText: (name: string) => boolean,
) {
  const fields: Record<string, unknown> = {};
  const wrong: string[] = [];
  for (const [name, { read, optional }] of Object.entries(shape)) {
    const value = sent[name];
    if (optional && (value === undefined || value === null)) continue;
    fields[name] = read(value, asText(name));
    if (fields[name] === undefined) wrong.push(name);
  }
  return { fields: fields as Fields<S>, wrong };
}
