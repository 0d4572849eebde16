import { HomeActions, ImActions } from '#/actions';
import type { CourseEvent } from '#/domain/records';
import { judgeRoleIsPreviewWeight } from '#/domain/roles';
import { dispatch, readState } from '#/session/session';
import { courseIdSelector, groupsSelector } from '#/state/selectors';
import { takeEvery } from '../flow';

export type EventBody = CourseEvent['msgBody'];

/** Handlers by event code. They must be synchronous, so that events are handled in their order. */
export const eventFlow = (handlers: Record<number, (event: EventBody) => void>) =>
  takeEvery(ImActions.textMessageReceive, ({ msgCode, msgBody }) => {
    if (Object.hasOwn(handlers, msgCode)) handlers[msgCode]?.(msgBody);
    return undefined;
  });

/** Missing or empty ids never match, not even each other. */
export const isSameId = (one: string | undefined, other: string | undefined) => Boolean(one) && one === other;

export const isMe = (person: { id?: string } | undefined) =>
  isSameId(
    person?.id,
    readState(({ auth }) => auth.user.id),
  );
/** Whether this is the course whose screens are open. */
export const isCurrentCourse = (id: string | undefined) => isSameId(id, readState(courseIdSelector));

/**
 * Whether the user belongs to the course. The lists of courses may be incomplete or not loaded yet, so the current course
 * counts, too.
 */
export const isOwnCourse = ({ group }: EventBody) =>
  readState(groupsSelector).some(({ id }) => isSameId(id, group?.id)) ||
  (isCurrentCourse(group?.id) && !judgeRoleIsPreviewWeight(readState(({ home }) => home.course.role)));

/** Closes screens together with their open dialog. Returns whether `close` has found any. */
export function closeWithDialog(close: () => boolean) {
  const hasClosed = close();
  if (hasClosed) dispatch(HomeActions.hideAlertDialog());
  return hasClosed;
}
