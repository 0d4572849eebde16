import type { LinkingOptions, NavigationState } from '@react-navigation/native';
import { Platform } from 'react-native';
import { HomeActions } from '#/actions';
import { TimeState } from '#/domain/courses';
import { isEmpty } from '#/domain/json';
import { whileLoading } from '#/net/request';
import { wait } from '#/platform/wait';
import { pushOnNextTick } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { prefetch, readState, session } from '#/session/session';
import { TEACHING_SPACE } from '#/session/space';

/**
 * In a browser each screen has an address, so that the window's back button works. It holds the screen's name only:
 * parameters may be personal, and a reload goes through the start-up page again.
 */
export const linking: LinkingOptions<Routes> | undefined =
  Platform.OS === 'web'
    ? {
        prefixes: [],
        getPathFromState: (state) => {
          const { routes, index } = state as NavigationState;
          const name = routes[index ?? routes.length - 1]?.name;
          return !name || name === 'init' || name === 'root' ? '/' : `/${name}`;
        },
        getStateFromPath: (path) => ({ routes: [{ name: 'init', params: { opened: path } }] }),
      }
    : undefined;

const inTeachingSpace = () => readState(({ home }) => home.selectSpace.type) === TEACHING_SPACE.type;
const hasSchool = () => !isEmpty(session.school_api);

/** The screens that an address can open: they need no parameters from another screen, but most need a school. */
const openByName: { [name: string]: () => void } = {
  guide: () => hasSchool() && pushOnNextTick('guide'),
  signUp: () => hasSchool() && !session.isLogin && pushOnNextTick('signUp'),
  course: () => session.isLogin && inTeachingSpace() && pushOnNextTick('course'),
  helper: () => session.isLogin && pushOnNextTick('helper'),
  ...(__DEV__ && { kit: () => pushOnNextTick('kit') }),
};

export const screenNameIn = (path = '') => path.split(/[/?#]/)[1] ?? '';
/** The only one of them whose code browsers load after the start. */
export const isCourseListPath = (path?: string) => screenNameIn(path) === 'course';

/** Rendering a page twice takes longer than this. */
const MAX_PREFETCH_MS = 100;
/** Prefetches the first requests of the course list, so that it opens with data if the server is quick. */
export function prefetchFor(path?: string) {
  if (!isCourseListPath(path) || !inTeachingSpace()) return;
  const running = { time_flag: TimeState.running + 1 };
  const isRealStudent = readState(({ auth }) => auth.user.isRealStudent);
  const load = () =>
    Promise.all([
      prefetch(isRealStudent ? HomeActions.getTeamStudentList(running) : HomeActions.getTeamTeacherList(running)),
      prefetch(HomeActions.getTeamCountNum()),
    ]);
  return Promise.race([whileLoading(load), wait(MAX_PREFETCH_MS)]);
}

/** The screen of an address that opens only once a school is chosen. */
export const screenAfterSchool = (path?: string) => (screenNameIn(path) === 'signUp' ? 'signUp' : undefined);

/** Opens the screen that the browser's address named when the app started. */
export function openFromPath(path?: string) {
  const name = screenNameIn(path);
  if (Object.hasOwn(openByName, name)) openByName[name]?.();
}
