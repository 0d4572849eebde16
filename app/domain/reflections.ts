import { type Read, record, text, time } from './read';

/** What a teacher thinks of their own teaching; `content` is rich text. */
export const Reflection = record({ id: text }, { title: text, content: text, created_at: time, creator: text });
export type Reflection = Read<typeof Reflection>;

/** The user's own ones whose title holds what was searched for, blanks included. */
export const findReflections = (all: Reflection[], creator: string | undefined, search: string) =>
  all.filter((one) => one.creator === creator && (!search.trim() || (one.title ?? '').includes(search)));
