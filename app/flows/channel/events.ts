import { ImActions } from '#/actions';
import type { CourseEvent } from '#/domain/records';
import { select } from '#/session/session';
import { every } from '../flow';

export type EventBody = CourseEvent['msgBody'];

/**
 * What is done on each code. The handlers never wait: events are served one by one, as they came, and one that fails is
 * dropped.
 */
export const eventFlow = (handlers: Record<number, (event: EventBody) => void>) =>
  every(ImActions.textMessageReceive, ({ msgCode, msgBody }) => {
    if (Object.hasOwn(handlers, msgCode)) handlers[msgCode]?.(msgBody);
    return undefined;
  });

/** An id that is missing or empty names nobody, not even somebody else without one. */
export const isSameId = (one: string | undefined, other: string | undefined) => Boolean(one) && one === other;

export const isMe = (person: { id?: string } | undefined) =>
  isSameId(
    person?.id,
    select(({ auth }) => auth.user.id),
  );
/** The course whose screens are open. */
export const isOpen = (id: string | undefined) =>
  isSameId(
    id,
    select(({ home }) => home.currentTeam.id),
  );
