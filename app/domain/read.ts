import { readDate } from './dates';

/** Converts a value to the type that the app expects, or returns undefined if it can't. */
export type Reader<T> = (value: unknown) => T | undefined;
/** What a reader gives: `type Course = Read<typeof Course>`. */
export type Read<R> = R extends Reader<infer T> ? T : never;

/** Texts and ids. Some servers write ids as numbers. */
export const text: Reader<string> = (value) => {
  if (typeof value === 'string') return value;
  return typeof value === 'number' ? String(value) : undefined;
};

/** Times in the server's usual format, which can be compared as strings. A number counts milliseconds. */
export const time: Reader<string> = (value) => {
  if (typeof value !== 'number') return text(value);
  const date = readDate(value);
  return date.isValid() ? date.format('YYYY-MM-DD HH:mm:ss') : undefined;
};

/** Numbers and codes. Some servers write them as texts. */
export const number: Reader<number> = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined;
};

const YES: unknown[] = [true, 1, '1', 'true'];
const NO: unknown[] = [false, 0, '0', 'false'];
/** Booleans. Where the server sends 2 and 1 instead, use `number`. */
export const flag: Reader<boolean> = (value) => (YES.includes(value) ? true : NO.includes(value) ? false : undefined);

/**
 * One of a few constants that the app itself has stored. Use `text` for the server's codes, since it may add new ones.
 */
export const oneOf =
  <Word extends string>(...words: Word[]): Reader<Word> =>
  (value) =>
    words.find((word) => word === value);

/** For a field that the app itself may set to null. From the server, null counts as missing here, too. */
export const orNull = <T>(reader: Reader<T>): Reader<T | null> => reader;

/**
 * Replaces a missing or invalid value by a default. List such a field among the `needed` ones, since it is always
 * there.
 */
export const withDefault =
  <T>(reader: Reader<T>, otherwise: T): Reader<T> =>
  (value) =>
    reader(value) ?? otherwise;

/** For values that the app only passes on. */
export const anything: Reader<unknown> = (value) => value ?? undefined;

/** What had to be left out of the value that is being read. */
const anomalies = new Set<string>();

/**
 * A list without its unreadable entries. If none of them is readable, neither is the list: it would wrongly show as
 * empty.
 */
export const list =
  <T>(entry: Reader<T>): Reader<T[]> =>
  (value) => {
    if (!Array.isArray(value)) return;
    const read = value.map((each) => entry(each)).filter((each) => each !== undefined);
    if (read.length < value.length) anomalies.add('a list has unreadable entries');
    return read.length || !value.length ? read : undefined;
  };

/** A list that may be null or missing when it is empty. */
export const listOrEmpty = <T>(entry: Reader<T>): Reader<T[]> => {
  const whole = list(entry);
  return (value) => (value == null ? [] : whole(value));
};

/**
 * A text that people write. Null means that it is empty; a missing field says nothing about it. Its lines end with `\n`
 * alone, since the editor would turn `\r` into another line.
 */
export const writtenText: Reader<string> = (value) => (value === null ? '' : text(value)?.replace(/\r\n?/g, '\n'));

/** The same where it may also be missing when it is empty. */
export const textOrEmpty: Reader<string> = (value) => writtenText(value ?? null);

/** A new record, which the server wraps in a list for some kinds. */
export const itemOrFirst =
  <T>(made: Reader<T>): Reader<T> =>
  (value) =>
    made(Array.isArray(value) ? value[0] : value);

type Fields = Record<string, Reader<unknown>>;
type RecordOf<Needed, Others> = { [K in keyof Needed]: Read<Needed[K]> } & { [K in keyof Others]?: Read<Others[K]> };

/**
 * Reads an object. It is unreadable without one of the `needed` fields; the `others` are optional. A field that is null
 * or has the wrong type counts as missing, and fields that aren't named here are kept.
 */
export function record<Needed extends Fields, Others extends Fields>(
  needed: Needed,
  others: Others,
): Reader<RecordOf<Needed, Others>> {
  const fields = Object.entries({ ...needed, ...others }).map(([name, reader]) => ({ name, reader }));
  return (value) => {
    if (!value || typeof value !== 'object' || Array.isArray(value)) return;
    // Mutates the value, which is faster than a copy: nobody else has seen it yet.
    const read = value as Record<string, unknown>;
    for (const { name, reader } of fields) {
      const sent = read[name];
      const field = reader(sent);
      if (field === undefined && name in needed) {
        anomalies.add(`${name} is missing`);
        return;
      }
      if (field === sent) continue;
      if (field !== undefined) read[name] = field;
      // Not `= undefined`: `{ ...old, ...changed }` would lose what was known.
      else delete read[name];
      if (field === undefined && sent !== null) anomalies.add(`${name} is a ${typeof sent}`);
    }
    return read as RecordOf<Needed, Others>;
  };
}

/** A list that is wrapped in an object. */
export const listIn = <T>(field: string, entry: Reader<T>): Reader<T[]> => {
  const whole = record({ [field]: listOrEmpty(entry) }, {});
  return (value) => (value == null ? [] : whole(value)?.[field]);
};

/** One page of a list of the course platform, which may answer with null when nothing is in the list. */
export const pageOf = <T>(entry: Reader<T>) => {
  const page = record({ records: listOrEmpty(entry) }, { total: number });
  return (value: unknown) => page(value ?? { total: 0 });
};

/** Reads parsed JSON, and warns developers about what had to be left out. */
export function readAs<T>(reader: Reader<T>, value: unknown, source: string) {
  anomalies.clear();
  const read = reader(value);
  if (anomalies.size) console.warn(`Odd data from ${source}: ${[...anomalies].join(', ')}`);
  return read;
}
