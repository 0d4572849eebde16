import {
  CommonActions,
  type NavigationContainerRefWithCurrent,
  type NavigationState,
  StackActions,
} from '@react-navigation/native';
import { isEqual } from '#/domain/json';
import type { Routes } from './routes';

export type RouteName = keyof Routes;
type Navigator = NavigationContainerRefWithCurrent<Routes>;
/** Parameters may be left out where every one of them is optional. */
type With<Name extends RouteName> = undefined extends Routes[Name]
  ? [name: Name, params?: Routes[Name]]
  : [name: Name, params: Routes[Name]];

let navigator: Navigator | undefined;
const readyNavigator = () => (navigator?.isReady() ? navigator : undefined);

let isClosing = false;
/** Whether a screen is being closed by the app, not by the user: then no question about unsaved text may stop it. */
export const isClosedByApp = () => isClosing;
const dispatchByApp = (change: Parameters<Navigator['dispatch']>[0]) => {
  isClosing = true;
  try {
    readyNavigator()?.dispatch(change);
  } finally {
    isClosing = false;
  }
};

/** Called by `AppNavigator` when the first screen has mounted. */
export const setTopLevelNavigator = (handle: Navigator) => {
  navigator = handle;
};

/** Ignores a second tap on the same row, which phones still accept while the screen opens. */
export function push<Name extends RouteName>(...[name, params]: With<Name>) {
  const current = topScreen();
  if (current?.name !== name || !isEqual(current.params, params)) {
    readyNavigator()?.dispatch(StackActions.push(name, params));
  }
}
export const replace = <Name extends RouteName>(...[name, params]: With<Name>) =>
  dispatchByApp(StackActions.replace(name, params));
/** Same as the phone's back key: a screen with unsaved text asks first. */
export const goBack = () => {
  if (readyNavigator()?.canGoBack()) readyNavigator()?.dispatch(CommonActions.goBack());
};
export const pop = (count = 1) => {
  if (readyNavigator()?.canGoBack()) dispatchByApp(StackActions.pop(count));
};
export const popToTop = () => {
  if (readyNavigator()?.canGoBack()) dispatchByApp(StackActions.popToTop());
};

/**
 * Replaces all open screens by this one. The stack keeps its key, so that the browser's history drops the others, too.
 */
export const resetTo = <Name extends RouteName>(...[name, params]: With<Name>) =>
  dispatchByApp((stack) => CommonActions.reset({ ...stack, index: 0, routes: [{ name, params }] }));

/**
 * Opens a screen above one that was opened just now. That one first needs a history entry of its own, or the browser's
 * back button would skip it.
 */
export const pushOnNextTick = <Name extends RouteName>(...[name, params]: With<Name>) =>
  void setTimeout(() => readyNavigator()?.dispatch(StackActions.push(name, params)));

type Route = { name?: string; key?: string; params?: object };
/** The innermost focused route, such as a tab; empty before the navigator is ready. */
export const getRouter = (): Route => readyNavigator()?.getCurrentRoute() ?? {};
export const getRootState = (): Partial<NavigationState> => readyNavigator()?.getRootState() ?? {};

/** The top screen of the stack, whichever tab it shows. */
const topScreen = () => {
  const { routes, index } = getRootState();
  return routes?.[index ?? 0];
};

type OpenScreen = { name: string; key: string; params?: object };
/** Closes the first screen that matches, and everything above it. Returns whether there was one. */
export function closeFrom(matches: (screen: OpenScreen) => boolean) {
  const { routes = [] } = getRootState();
  const from = routes.findIndex(matches);
  if (from > 0) pop(routes.length - from);
  return from > 0;
}

const lateSuccessHandlers = new Set<() => void>();
/** Calls back when a request succeeds after the user has left its screen: the screen that shows now may be stale. */
export function onLateSuccess(handler: () => void) {
  lateSuccessHandlers.add(handler);
  return () => void lateSuccessHandlers.delete(handler);
}
const notifyLateSuccess = () => {
  for (const handler of [...lateSuccessHandlers]) handler();
};

/** A handle on the current top screen, for closing it later if it is still on top then. */
export function currentScreen() {
  const key = topScreen()?.key;
  const isOnTop = () => Boolean(key) && key === topScreen()?.key;
  return {
    /** For work that opens another screen at its end: the user may have navigated meanwhile. */
    isOnTop,
    close: () => {
      if (isOnTop()) pop();
      else notifyLateSuccess();
    },
    /** For work after which the screen stays open. */
    keepOpen: () => {
      if (!isOnTop()) notifyLateSuccess();
    },
    /** Closes the screen and everything above it, for a user who may not stay there. */
    closeWithAbove: () => closeFrom((screen) => screen.key === key),
  };
}
export type Screen = ReturnType<typeof currentScreen>;

export const isShowing = (...names: RouteName[]) => names.includes(getRouter().name as RouteName);
export const isClass = ({ name }: { name: string }) => name === 'courseStudentClass' || name === 'courseTeacherClass';

/** Is a live class the focused screen? */
export const judgeInClassRoom = () => isShowing('courseStudentClass', 'courseTeacherClass');
/** Is a live class open, perhaps below other screens? */
export const isInClass = () => (getRootState().routes ?? []).some(isClass);
/** Closes the live class and everything above it. */
export const closeClass = () => closeFrom(isClass);
