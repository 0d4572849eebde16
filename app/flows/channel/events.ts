import { HomeActions, ImActions } from '#/actions';
import type { CourseEvent } from '#/domain/records';
import { judgeRoleIsPreviewWeight } from '#/domain/roles';
import { dispatch, readState } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { takeEvery } from '../flow';

export type EventBody = CourseEvent['msgBody'];

/**
 * What is done on each code. The handlers never wait: events are served one by one, as they came, and one that fails is
 * dropped.
 */
export const eventFlow = (handlers: Record<number, (event: EventBody) => void>) =>
  takeEvery(ImActions.textMessageReceive, ({ msgCode, msgBody }) => {
    if (Object.hasOwn(handlers, msgCode)) handlers[msgCode]?.(msgBody);
    return undefined;
  });

/** An id that is missing or empty names nobody, not even somebody else without one. */
export const isSameId = (one: string | undefined, other: string | undefined) => Boolean(one) && one === other;

export const isMe = (person: { id?: string } | undefined) =>
  isSameId(
    person?.id,
    readState(({ auth }) => auth.user.id),
  );
/** The course whose screens are open. */
export const isOpen = (id: string | undefined) =>
  isSameId(
    id,
    readState(({ home }) => home.course.id),
  );

/**
 * A course to which the user belongs. Their lists load only when they are opened, and show some courses at a time: who
 * has come in from a message is known by the open course alone.
 */
export const isMine = ({ group }: EventBody) =>
  readState(groupsSelector).some(({ id }) => isSameId(id, group?.id)) ||
  (isOpen(group?.id) && !judgeRoleIsPreviewWeight(readState(({ home }) => home.course.role)));

/** Closes screens for which nothing is left, with what they have just asked. Says whether `close` found any. */
export function takeAway(close: () => boolean) {
  const hasClosed = close();
  if (hasClosed) dispatch(HomeActions.hideAlertDialog());
  return hasClosed;
}
