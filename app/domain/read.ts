import { readDate } from './dates';

/** Gives a value as the app counts on it, or nothing when it can't be read as that. */
export type Reader<T> = (value: unknown) => T | undefined;
/** What a reader gives: `type Course = Read<typeof Course>`. */
export type Read<R> = R extends Reader<infer T> ? T : never;

/** Texts and ids. Some servers write ids as numbers. */
export const text: Reader<string> = (value) => {
  if (typeof value === 'string') return value;
  return typeof value === 'number' ? String(value) : undefined;
};

/** Times as the server usually writes them: such texts can be compared. A number counts milliseconds. */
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
/** Yes or no. Where the server writes them as 2 and 1, they are a `number`. */
export const flag: Reader<boolean> = (value) => (YES.includes(value) ? true : NO.includes(value) ? false : undefined);

/** One of a few words that the app itself has written. A server may know more of them: its codes are texts. */
export const oneOf =
  <Word extends string>(...words: Word[]): Reader<Word> =>
  (value) =>
    words.find((word) => word === value);

/** For a field that the app itself may set to null. From the server, null counts as missing here, too. */
export const orNull = <T>(reader: Reader<T>): Reader<T | null> => reader;

/** For a field that everybody would fill in the same way when it is missing. It is one of the needed ones, then. */
export const or =
  <T>(reader: Reader<T>, otherwise: T): Reader<T> =>
  (value) =>
    reader(value) ?? otherwise;

/** For what the app only hands on. */
export const anything: Reader<unknown> = (value) => value ?? undefined;

/** What was left out of the value that is being read. */
const odd = new Set<string>();

/** A list, without the entries that can't be read. One of which nothing is left is none: it would show as empty. */
export const list =
  <T>(entry: Reader<T>): Reader<T[]> =>
  (value) => {
    if (!Array.isArray(value)) return;
    const read = value.map((each) => entry(each)).filter((each) => each !== undefined);
    if (read.length < value.length) odd.add('a list has entries that are none');
    return read.length || !value.length ? read : undefined;
  };

/** A list that may be null or left out when nothing is in it. */
export const listOrNone = <T>(entry: Reader<T>): Reader<T[]> => {
  const whole = list(entry);
  return (value) => (value == null ? [] : whole(value));
};

/** A text that may be null or left out when nothing is in it. */
export const textOrNone: Reader<string> = (value) => (value == null ? '' : text(value));

/** What was made, where the server answers some kinds as a list of one. */
export const first =
  <T>(made: Reader<T>): Reader<T> =>
  (value) =>
    made(Array.isArray(value) ? value[0] : value);

type Fields = Record<string, Reader<unknown>>;
type RecordOf<Needed, Others> = { [K in keyof Needed]: Read<Needed[K]> } & { [K in keyof Others]?: Read<Others[K]> };

/**
 * A record. Without one of the `needed` fields it is none; the `others` may be missing. A field that is null or has the
 * wrong type counts as missing; those that aren't named here travel along.
 */
export function record<Needed extends Fields, Others extends Fields>(
  needed: Needed,
  others: Others,
): Reader<RecordOf<Needed, Others>> {
  const fields = Object.entries({ ...needed, ...others }).map(([name, reader]) => ({ name, reader }));
  return (value) => {
    if (!value || typeof value !== 'object' || Array.isArray(value)) return;
    // Changed in place, which is faster than a copy: nobody else has seen it yet.
    const read = value as Record<string, unknown>;
    for (const { name, reader } of fields) {
      const sent = read[name];
      const field = reader(sent);
      if (field === undefined && name in needed) {
        odd.add(`${name} is missing`);
        return;
      }
      if (field === sent) continue;
      if (field !== undefined) read[name] = field;
      // Not `= undefined`: `{ ...old, ...changed }` would lose what was known.
      else delete read[name];
      if (field === undefined && sent !== null) odd.add(`${name} is a ${typeof sent}`);
    }
    return read as RecordOf<Needed, Others>;
  };
}

/** The same where the list is all that matters of a record. */
export const listIn = <T>(field: string, entry: Reader<T>): Reader<T[]> => {
  const whole = record({ [field]: listOrNone(entry) }, {});
  return (value) => (value == null ? [] : whole(value)?.[field]);
};

/** One page of a list of the course platform, which may answer with null when nothing is in the list. */
export const pageOf = <T>(entry: Reader<T>) => {
  const page = record({ records: listOrNone(entry) }, { total: number });
  return (value: unknown) => page(value ?? { total: 0 });
};

/** Reads what has just been parsed, and tells developers what had to be left out. */
export function readAs<T>(reader: Reader<T>, value: unknown, source: string) {
  odd.clear();
  const read = reader(value);
  if (odd.size) console.warn(`Odd data from ${source}: ${[...odd].join(', ')}`);
  return read;
}
