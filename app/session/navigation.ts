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
const ready = () => (navigator?.isReady() ? navigator : undefined);

let isClosing = false;
/** Whether screens are closing because the app wants it, so that nobody is asked. All others close because the user leaves. */
export const isByApp = () => isClosing;
const close = (change: Parameters<Navigator['dispatch']>[0]) => {
  isClosing = true;
  try {
    ready()?.dispatch(change);
  } finally {
    isClosing = false;
  }
};

/** The shell hands in the navigator when the first screen has mounted. */
export const setTopLevelNavigator = (handle: Navigator) => {
  navigator = handle;
};

/** Many people tap twice, and phones take the second tap too while the screen is on its way: it opens once. */
export function push<Name extends RouteName>(...[name, params]: With<Name>) {
  const open = top();
  if (open?.name !== name || !isEqual(open.params, params)) ready()?.dispatch(StackActions.push(name, params));
}
export const replace = <Name extends RouteName>(...[name, params]: With<Name>) =>
  close(StackActions.replace(name, params));
/** As the phone's back key does: a screen with unsaved text asks first. */
export const goBack = () => {
  if (ready()?.canGoBack()) ready()?.dispatch(CommonActions.goBack());
};
export const pop = (count = 1) => {
  if (ready()?.canGoBack()) close(StackActions.pop(count));
};
export const popToTop = () => {
  if (ready()?.canGoBack()) close(StackActions.popToTop());
};

/** Leaves nothing open but this screen. The stack stays the same one, so that a browser forgets the others too. */
export const startWith = <Name extends RouteName>(...[name, params]: With<Name>) =>
  close((stack) => CommonActions.reset({ ...stack, index: 0, routes: [{ name, params }] }));

/**
 * Opens a screen above one that was put in place just now. Browsers have to see that one first, or their back button
 * leads past it.
 */
export const pushNext = <Name extends RouteName>(...[name, params]: With<Name>) =>
  void setTimeout(() => ready()?.dispatch(StackActions.push(name, params)));

type Route = { name?: string; key?: string; params?: object };
/** The innermost route that is showing; an empty record before there is any. */
export const getRouter = (): Route => ready()?.getCurrentRoute() ?? {};
export const getRootState = (): Partial<NavigationState> => ready()?.getRootState() ?? {};

/** The stack's screen on top, whatever tab it shows. */
const top = () => {
  const { routes, index } = getRootState();
  return routes?.[index ?? 0];
};

type Open = { name: string; key: string; params?: object };
/** Closes the first screen that is meant, and everything above it. Says whether there was one. */
export function closeFrom(isMeant: (screen: Open) => boolean) {
  const { routes = [] } = getRootState();
  const from = routes.findIndex(isMeant);
  if (from > 0) pop(routes.length - from);
  return from > 0;
}

const lateEnds = new Set<() => void>();
/** Calls back when something ends well whose screen the user has left before: what shows by then may have aged. */
export function onLateEnd(handler: () => void) {
  lateEnds.add(handler);
  return () => void lateEnds.delete(handler);
}
const tellLateEnd = () => {
  for (const tell of [...lateEnds]) tell();
};

/** A handle on the screen that is showing now: it closes only while it is on top. */
export function currentScreen() {
  const key = top()?.key;
  const isOnTop = () => Boolean(key) && key === top()?.key;
  return {
    /** For work that ends in another screen: the user may have gone on meanwhile. */
    isOnTop,
    close: () => {
      if (isOnTop()) pop();
      else tellLateEnd();
    },
    /** The same for work after which the user may stay in the screen. */
    stay: () => {
      if (!isOnTop()) tellLateEnd();
    },
    /** For a screen that the user may not stay in: closes whatever was opened from it too. */
    leave: () => closeFrom((screen) => screen.key === key),
  };
}
export type Screen = ReturnType<typeof currentScreen>;

export const isShowing = (...names: RouteName[]) => names.includes(getRouter().name as RouteName);
export const isClass = ({ name }: { name: string }) => name === 'courseStudentClass' || name === 'courseTeacherClass';

/** Is a live class showing? */
export const judgeInClassRoom = () => isShowing('courseStudentClass', 'courseTeacherClass');
/** Is the user in a live class, whatever was opened from it? */
export const isInClass = () => (getRootState().routes ?? []).some(isClass);
/** Takes the user out of the live class, wherever in it they are, back to where it was entered. */
export const closeClass = () => closeFrom(isClass);
