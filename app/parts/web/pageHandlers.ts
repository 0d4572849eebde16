import { Keyboard } from 'react-native';
import { HomeActions } from '#/actions';
import { isRecord } from '#/domain/json';
import { FINISHED } from '#/domain/tasks';
import { buriedFront, buriedPoint } from '#/net/analytics';
import { getRouter } from '#/session/navigation';
import type { Resource } from '#/session/routes';
import { dispatch } from '#/session/session';

type Sent = { [name in string]?: unknown };

/** What pages report of their users. */
export const reports = {
  onBuriedPoint({ point }: Sent) {
    if (isRecord(point)) buriedPoint(getRouter(), point);
  },
  onBuriedFront({ type, params }: Sent) {
    if (typeof type === 'string' && isRecord(params)) buriedFront(type, params);
  },
};

/** The page has finished the task on its resource: lists show it at once. */
export const taskChanges = ({ task_id: id }: Resource, isSub: boolean) => ({
  onRefreshTask() {
    if (id) dispatch(HomeActions.updateOneTask({ id, isSub, data: { finish: FINISHED } }));
  },
});

/** Pages lift their input above the keyboard. Browsers tell nothing of theirs. */
export const keyboardSpace = { onGetKeyboardSpace: () => Keyboard.metrics?.()?.height ?? 0 };
