import { type Read, type Reader, record, text, time } from './read';

/** Null when nothing was written. When it is left out, there may be a text all the same. */
const content: Reader<string> = (value) => (value === null ? '' : text(value));

/** What a teacher thinks of their own teaching; `content` is rich text. */
export const Reflection = record({ id: text }, { title: text, content, created_at: time, creator: text });
export type Reflection = Read<typeof Reflection>;

/** The user's own ones whose title holds what was searched for, blanks included. */
export const findReflections = (all: Reflection[], creator: string | undefined, search: string) =>
  all.filter((one) => one.creator === creator && (!search.trim() || (one.title ?? '').includes(search)));
