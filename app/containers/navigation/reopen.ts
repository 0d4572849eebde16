import { isRecord, parseJson } from '#/domain/json';
import { syncOwnMembership } from '#/flows/channel/missedCourse';
import { hasPendingRequests } from '#/net/request';
import { readFromTab, saveToTab } from '#/platform/tab';
import { wait } from '#/platform/wait';
import { getRootState, isClass, isShowing, push, type RouteName } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { readState, session } from '#/session/session';
import { screenNameIn } from './addresses';

type Screen = { name: RouteName; params?: object };

const userId = () => readState(({ auth }) => auth.user.id);
let isReopening = false;
const save = (screens: Screen[]) => saveToTab(JSON.stringify({ user: userId(), screens, isReopening }));

/** Runs after each navigation: saves the screens above the tabs in the browser tab, until the user signs out. */
export function saveScreens() {
  const [first, ...above] = getRootState().routes ?? [];
  if (!first || first.name === 'init' || isReopening) return;
  const isIn = session.isLogin && first.name === 'root';
  if (isIn) save(above.map(({ name, params }) => ({ name: name as RouteName, params })));
  else saveToTab('');
}

/** The saved screens up to the one in the address, as far as they can be restored. */
export function savedScreens(path?: string) {
  const { user, screens, isReopening: wasReopening } = parseJson(readFromTab()) ?? {};
  if (!user || user !== userId() || !Array.isArray(screens)) return [];
  const saved: Screen[] = screens.filter(isRecord) as never;
  // After a reload in the middle of a restore, the address is not yet that of the last screen.
  const end = wasReopening ? saved.length : saved.map(({ name }) => name as string).lastIndexOf(screenNameIn(path)) + 1;
  const opened = saved.slice(0, end);
  // The activities of a live class may be over by now, and a scanned code has expired.
  const isOver = ({ name }: Screen, index: number) => name === 'scanLogin' || opened.slice(0, index).some(isClass);
  const firstOver = opened.findIndex(isOver);
  return firstOver < 0 ? opened : opened.slice(0, firstOver);
}

/** Opens them one after the other: each needs what the one below it has put into the store. */
export async function restoreScreens(screens: Screen[]) {
  isReopening = true;
  save(screens);
  // Without a history entry of their own, the browser's back button would skip the tabs.
  await wait(0);
  for (const { name, params } of screens) {
    push(name, params as never);
    do await wait(100);
    while (hasPendingRequests());
    // It has closed because its content was deleted, or the user has gone elsewhere.
    if (!isShowing(name)) break;
  }
  isReopening = false;
  saveScreens();
  // The course, or the user's role in it, may have changed since.
  const home = screens.find(({ name }) => name === 'courseDetail' || name === 'courseMoocDetail');
  if (home) void syncOwnMembership((home.params as Routes['courseDetail']).item.id);
}
