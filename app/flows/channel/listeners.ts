import { ImActions } from '#/actions';
import type { CourseEvent } from '#/domain/records';
import { countChange } from '#/net/endpoint';
import { debounce } from '../debounce';
import { takeEvery } from '../flow';

type Listener = (event: CourseEvent) => void;
const listeners = new Set<Listener>();

/** Passes every event on to the listeners of screens. */
export const screenEvents = () =>
  takeEvery(ImActions.textMessageReceive, (event) => {
    for (const listener of [...listeners]) listener(event);
    return undefined;
  });

/** Calls back, debounced, after events with these codes: of one course, or of all. Returns the unsubscribe function. */
export function onEvents(codes: readonly number[], handler: () => void, group_id?: string) {
  const notify = debounce(() => {
    // The screen may have closed meanwhile.
    if (listeners.has(listener)) handler();
  });
  const listener: Listener = ({ msgCode, msgBody: { group, subgroup } }) => {
    const course = group?.id ?? subgroup?.group_id;
    if (!codes.includes(msgCode) || (group_id && course && course !== group_id)) return;
    countChange();
    notify();
  };
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
