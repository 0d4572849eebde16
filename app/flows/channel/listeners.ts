import { ImActions } from '#/actions';
import type { CourseEvent } from '#/domain/records';
import { debounce } from '../debounce';
import { takeEvery } from '../flow';

type Listener = (event: CourseEvent) => void;
const listeners = new Set<Listener>();

/** Hands every event on to the screens that wait for one. */
export const screenEvents = () =>
  takeEvery(ImActions.textMessageReceive, (event) => {
    for (const listener of [...listeners]) listener(event);
    return undefined;
  });

/** Calls back, once it is calm, after events of these kinds: all, or those of one course. */
export function onEvents(codes: readonly number[], handler: () => void, group_id?: string) {
  const tell = debounce(() => {
    // The screen may have closed before it became calm.
    if (listeners.has(listener)) handler();
  });
  const listener: Listener = ({ msgCode, msgBody: { group, subgroup } }) => {
    const course = group?.id ?? subgroup?.group_id;
    if (!codes.includes(msgCode) || (group_id && course && course !== group_id)) return;
    tell();
  };
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
