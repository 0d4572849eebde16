import { setTopLevelNavigator } from '#/session/navigation';

type Pushed = { name?: string; params?: Record<string, unknown> };

/** Mocks the navigator. Returns a function that gives the route and parameters of the last opened screen. */
export function mockNavigator() {
  let pushed: Pushed = {};
  const dispatch = ({ payload }: { payload: Pushed }) => {
    pushed = payload;
  };
  // The current screen never changes.
  const here = { key: 'here', name: 'here' };
  const getRootState = () => ({ index: 0, routes: [here] });
  const getCurrentRoute = () => here;
  setTopLevelNavigator({ isReady: () => true, getCurrentRoute, getRootState, dispatch } as never);
  return (): Record<string, unknown> => ({ route: pushed.name, ...pushed.params });
}
