import { setTopLevelNavigator } from '#/session/navigation';

type Pushed = { name?: string; params?: Record<string, unknown> };

/** Catches the screens that are opened, for tests that need none: gives what the last one was told. */
export function catchPushed() {
  let pushed: Pushed = {};
  const dispatch = ({ payload }: { payload: Pushed }) => {
    pushed = payload;
  };
  // The user stays where they are.
  const getRootState = () => ({ index: 0, routes: [{ key: 'here', name: 'here' }] });
  const getCurrentRoute = () => undefined;
  setTopLevelNavigator({ isReady: () => true, getCurrentRoute, getRootState, dispatch } as never);
  return (): Record<string, unknown> => ({ route: pushed.name, ...pushed.params });
}
