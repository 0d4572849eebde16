import type { MessageItem } from './records';

/** Values of `status` for a message that hasn't been answered. */
export const UNREAD = 0;
export const READ = 1;

/** The number beside the message tab; none without unread messages. */
export const unreadBadge = (count = 0) => (count >= 100 ? '99+' : count > 0 ? count : undefined);

/** The cursor of the next page. To-dos may be out of order, so theirs is the smallest one. */
export function nextCursor(rows: MessageItem[], isTodo: boolean) {
  const places = rows.map(({ vernierId }) => vernierId);
  return isTodo ? places.sort()[0] : places.at(-1);
}

/**
 * `after` is the message that the page follows; without it, the page is the head of the list. Only the last page isn't
 * full.
 */
type Place = { after?: string; isFull: boolean };

/** Merges a page into the loaded messages: it replaces what it covers, and the others stay. */
export function mergePage(held: MessageItem[], page: MessageItem[], { after, isFull }: Place) {
  const came = new Set(page.map(({ vernierId }) => vernierId));
  const isCovered = ({ vernierId }: MessageItem) => came.has(vernierId);
  // The list may have been reloaded since the page was requested.
  if (after) {
    const fits = held.some(({ vernierId }) => vernierId === after);
    return fits ? [...held.filter((message) => !isCovered(message)), ...page] : held;
  }
  const end = held.findLastIndex(isCovered);
  // If a full page doesn't overlap the loaded messages, some between them may be missing: the list starts over.
  return isFull && end >= 0 ? [...page, ...held.slice(end + 1)] : page;
}
