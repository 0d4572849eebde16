import { type Read, record, text, time, writtenText } from './read';

/** A teacher's notes on their own teaching; `content` is rich text. */
export const Reflection = record({ id: text }, { title: text, content: writtenText, created_at: time, creator: text });
export type Reflection = Read<typeof Reflection>;
/** What a user writes in a reflection. */
export type ReflectionText = { title: string; content: string };

/** The user's own reflections with the search text in their title. */
export const findReflections = (all: Reflection[], creator: string | undefined, search: string) =>
  all.filter((one) => one.creator === creator && (!search.trim() || (one.title ?? '').includes(search)));
