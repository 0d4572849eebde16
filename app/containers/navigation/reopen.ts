import { isRecord, readRecord } from '#/domain/json';
import { hasPendingRequests } from '#/net/request';
import { keepInTab, keptInTab } from '#/platform/tab';
import { wait } from '#/platform/wait';
import { getRootState, isClass, isShowing, push, type RouteName } from '#/session/navigation';
import { readState, session } from '#/session/session';
import { nameIn } from './addresses';

type Screen = { name: RouteName; params?: object };

const userId = () => readState(({ auth }) => auth.user.id);
let isReopening = false;
const keep = (screens: Screen[]) => keepInTab(JSON.stringify({ user: userId(), screens, isReopening }));

/** Runs with every change of screens: a browser's tab keeps those above the tabs until the user signs out. */
export function keepScreens() {
  const [first, ...above] = getRootState().routes ?? [];
  if (!first || first.name === 'init' || isReopening) return;
  const isIn = session.isLogin && first.name === 'root';
  if (isIn) keep(above.map(({ name, params }) => ({ name: name as RouteName, params })));
  else keepInTab('');
}

/** The screens that led the user to the one which the address names, as far as they can be had again. */
export function keptScreens(path?: string) {
  const { user, screens, isReopening: wasReopening } = readRecord(keptInTab()) ?? {};
  if (!user || user !== userId() || !Array.isArray(screens)) return [];
  const kept: Screen[] = screens.filter(isRecord) as never;
  // Whoever loads anew again before all are open is still on the way to the last one.
  const end = wasReopening ? kept.length : kept.map(({ name }) => name as string).lastIndexOf(nameIn(path)) + 1;
  const led = kept.slice(0, end);
  // A live class tells by itself what goes on in it; a scanned code has expired.
  const isOver = ({ name }: Screen, index: number) => name === 'scanLogin' || led.slice(0, index).some(isClass);
  const over = led.findIndex(isOver);
  return over < 0 ? led : led.slice(0, over);
}

/** Opens them one after the other: each looks for what the one below it has opened and loaded. */
export async function reopen(screens: Screen[]) {
  isReopening = true;
  keep(screens);
  // Browsers have to see the tabs first, or their back button leads past them.
  await wait(0);
  for (const { name, params } of screens) {
    push(name, params as never);
    do await wait(100);
    while (hasPendingRequests());
    // It has closed, since what it showed is gone, or the user has gone elsewhere.
    if (!isShowing(name)) break;
  }
  isReopening = false;
  keepScreens();
}
