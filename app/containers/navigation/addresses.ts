import type { LinkingOptions, NavigationState } from '@react-navigation/native';
import { Platform } from 'react-native';
import { HomeActions } from '#/actions';
import { TimeState } from '#/domain/courses';
import { isEmpty } from '#/domain/json';
import { wait } from '#/platform/wait';
import { pushNext } from '#/session/navigation';
import { keptUser } from '#/session/records';
import type { Routes } from '#/session/routes';
import { prefetch, readState, session } from '#/session/session';
import { TEACHING_SPACE } from '#/session/space';

/**
 * In a browser each screen has an address, so that the window's back button works. It holds the screen's name only:
 * parameters may be personal, and a reload goes through the start-up page again.
 */
export const addresses: LinkingOptions<Routes> | undefined =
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

/** The screens that an address can open: they need nothing from the one before them, but most need a school. */
const addressed: { [name: string]: () => void } = {
  guide: () => hasSchool() && pushNext('guide'),
  signUp: () => hasSchool() && !session.isLogin && pushNext('signUp'),
  course: () => session.isLogin && inTeachingSpace() && pushNext('course'),
  helper: () => session.isLogin && pushNext('helper'),
  ModifyPass: () =>
    void keptUser.read().then((user) => {
      const userInfo = user as unknown as Routes['ModifyPass']['userInfo'] | null;
      if (session.isLogin && userInfo) pushNext('ModifyPass', { userInfo, checked: true });
    }),
  ...(__DEV__ && { kit: () => pushNext('kit') }),
};

export const nameIn = (path = '') => path.split(/[/?#]/)[1] ?? '';
/** The only one that an address opens from a family's file. */
export const opensCourses = (path?: string) => nameIn(path) === 'course';

/** To draw a page twice takes longer than to wait this long. */
const WORTH_WAITING = 100;
/** Asks what the page of courses will ask first, which then opens filled, if the school is quick. */
export function askAheadFor(path?: string) {
  if (!opensCourses(path) || !inTeachingSpace()) return;
  const running = { time_flag: TimeState.running + 1 };
  const isRealStudent = readState(({ auth }) => auth.user.isRealStudent);
  const answers = [
    prefetch(isRealStudent ? HomeActions.getTeamStudentList(running) : HomeActions.getTeamTeacherList(running)),
    prefetch(HomeActions.getTeamCountNum()),
  ];
  return Promise.race([Promise.all(answers), wait(WORTH_WAITING)]);
}

/** What an address opens once a school is chosen: nothing in the app leads there. */
export const openedAfterSchool = (path?: string) => (nameIn(path) === 'signUp' ? 'signUp' : undefined);

/** Opens the screen that the browser's address named when the app started. */
export function openAddressed(path?: string) {
  const name = nameIn(path);
  if (Object.hasOwn(addressed, name)) addressed[name]?.();
}
