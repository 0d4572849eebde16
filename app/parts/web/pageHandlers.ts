import { Keyboard } from 'react-native';
import { HomeActions } from '#/actions';
import { isRecord } from '#/domain/json';
import { FINISHED } from '#/domain/tasks';
import { buriedFront, buriedPoint } from '#/net/analytics';
import { getRouter } from '#/session/navigation';
import type { Resource } from '#/session/routes';
import { dispatch, session } from '#/session/session';

type PageData = { [name in string]?: unknown };

/** Handlers for the analytics events of web pages. */
export const analyticsHandlers = {
  onBuriedPoint({ point }: PageData) {
    if (isRecord(point)) buriedPoint(getRouter(), point);
  },
  onBuriedFront({ type, params }: PageData) {
    if (typeof type === 'string' && isRecord(params)) buriedFront(type, params);
  },
};

/** The page has finished the task on its resource: updates the task lists at once. */
export const taskChanges = ({ task_id: id }: Resource, isSub: boolean) => ({
  onRefreshTask() {
    // The answers are handed in: nothing would be lost with the page.
    if (session.webview) session.webview.written = undefined;
    if (id) dispatch(HomeActions.updateOneTask({ id, isSub, data: { finish: FINISHED } }));
  },
});

/** Lets pages keep their input above the keyboard. Browsers don't report the keyboard's height. */
export const keyboardSpace = { onGetKeyboardSpace: () => Keyboard.metrics?.()?.height ?? 0 };
