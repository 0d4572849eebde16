import type { MessageItem } from './records';

/** How a message stands until somebody answers what it asks. */
export const UNREAD = 0;
export const READ = 1;

/** The number beside the message tab; none without unread messages. */
export const unreadBadge = (count = 0) => (count >= 100 ? '99+' : count > 0 ? count : undefined);

/** The place behind which the next page starts. To-dos don't always come in order. */
export function endOf(rows: MessageItem[], isTodo: boolean) {
  const places = rows.map(({ vernierId }) => vernierId);
  return isTodo ? places.sort()[0] : places.at(-1);
}

/** Where in a list a page belongs: behind the message `after`, else at its head. Only the last one is not full. */
type Place = { after?: string; isFull: boolean };

/** A list of messages once a page of it has come: that takes the place of what it covers, and the others stay. */
export function withPage(held: MessageItem[], page: MessageItem[], { after, isFull }: Place) {
  const came = new Set(page.map(({ vernierId }) => vernierId));
  const isCovered = ({ vernierId }: MessageItem) => came.has(vernierId);
  // The list may have started over since the page was asked for.
  if (after) {
    const fits = held.some(({ vernierId }) => vernierId === after);
    return fits ? [...held.filter((message) => !isCovered(message)), ...page] : held;
  }
  const end = held.findLastIndex(isCovered);
  // Between a page of new messages and the old ones, others may be missing.
  return isFull && end >= 0 ? [...page, ...held.slice(end + 1)] : page;
}
