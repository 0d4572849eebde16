import { type NavigationContainerRefWithCurrent, type NavigationState, StackActions } from '@react-navigation/native';
import type { Routes } from './routes';

export type RouteName = keyof Routes;
type Navigator = NavigationContainerRefWithCurrent<Routes>;
/** Parameters may be left out where every one of them is optional. */
type With<Name extends RouteName> = undefined extends Routes[Name]
  ? [name: Name, params?: Routes[Name]]
  : [name: Name, params: Routes[Name]];

let navigator: Navigator | undefined;
const ready = () => (navigator?.isReady() ? navigator : undefined);

/** The shell hands in the navigator when the first screen has mounted. */
export const setTopLevelNavigator = (handle: Navigator) => {
  navigator = handle;
};

export const push = <Name extends RouteName>(...[name, params]: With<Name>) =>
  ready()?.dispatch(StackActions.push(name, params));
export const replace = <Name extends RouteName>(...[name, params]: With<Name>) =>
  ready()?.dispatch(StackActions.replace(name, params));
export const pop = (count = 1) => {
  if (ready()?.canGoBack()) ready()?.dispatch(StackActions.pop(count));
};
export const popToTop = () => {
  if (ready()?.canGoBack()) ready()?.dispatch(StackActions.popToTop());
};

type Route = { name?: string; key?: string; params?: object };
/** The innermost route that is showing; an empty record before there is any. */
export const getRouter = (): Route => ready()?.getCurrentRoute() ?? {};
export const getRootState = (): Partial<NavigationState> => ready()?.getRootState() ?? {};

/** The stack's screen on top, whatever tab it shows. */
const top = () => {
  const { routes, index } = getRootState();
  return routes?.[index ?? 0];
};

/** A handle on the screen that is showing now: it closes only while it is on top. */
export function currentScreen() {
  const key = top()?.key;
  return {
    close: () => {
      if (key && key === top()?.key) pop();
    },
  };
}
export type Screen = ReturnType<typeof currentScreen>;
