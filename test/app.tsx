import { render, screen, userEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import App from '#/containers/App';
import { getStore, runFirstFlows, runLaterFlows, stopFlows } from '#/containers/store';
import type { Course } from '#/domain/records';
import { toast_cancel } from '#/feedback/toast';
import { encryptFields } from '#/flows/fieldKeys';
import { QMApi } from '#/net/api';
import { hasPendingRequests } from '#/net/request';
import { getCurrentSchoolApi } from '#/net/schools';
import { APP_VERSION } from '#/platform/device';
import { wait } from '#/platform/wait';
import { getRootState, getRouter } from '#/session/navigation';
import { saveCurrentSchool } from '#/session/school';
import { dispatch, openSession, readState } from '#/session/session';
import { savaLoginInfo } from '#/session/signIn';
import type { RootState } from '#/state';

afterEach(async () => {
  jest.useRealTimers();
  toast_cancel();
  stopFlows();
  // A refusal that comes late would end the next test's sign-in.
  if (underWay) await waitForIdle();
});

/** The app without its screens: store, flows and session, with the demo school chosen. */
export async function startFlows() {
  const store = getStore();
  runFirstFlows();
  runLaterFlows();
  openSession(store);
  const apis = await getCurrentSchoolApi('demo');
  await saveCurrentSchool({ school: { code: 'demo', name: '示范大学' }, apis: apis ?? {}, version: APP_VERSION });
  return store;
}

/** Signs somebody in, as the sign-in screen would have done before. */
export async function startAs(phone: string, password = 'Orvia2026') {
  const store = await startFlows();
  const fields = await encryptFields({ phone, password });
  const device = { 'mobile-device-id': 'test', 'mobile-brand': 'test', 'mobile-model': 'test' };
  const answer = await QMApi.phoneEmailCheckLogin(
    { weekNoLoginStatus: true, ...fields, password: fields?.password ?? '' },
    device,
  );
  if (!answer?.success) throw new Error(`${phone} could not sign in`);
  await savaLoginInfo({ access_token: answer.data.token, refresh_token: answer.data.refreshToken }, true);
  return store;
}

type Found<T> = Exclude<NonNullable<Awaited<T>>, 0 | '' | false>;
/** Waits until the store, or the school, holds what `read` looks for. */
export async function waitUntil<T>(read: (state: RootState) => T): Promise<Found<T>> {
  for (const end = Date.now() + 15_000; Date.now() < end; ) {
    const found = await readState(read);
    if (found) return found as Found<T>;
    await wait(5);
  }
  throw new Error(`Never became true: ${read}`);
}

let underWay = 0;
const { fetch } = globalThis;
globalThis.fetch = (...request) => {
  underWay++;
  return fetch(...request).finally(() => {
    underWay--;
  });
};
/** For what must not happen: waits until every answer has come, however late, and done what it does. */
export async function waitForIdle() {
  for (let calm = 0; calm < 2; calm = underWay || hasPendingRequests() ? 0 : calm + 1) await wait(20);
}

/** The last toast that the user saw. */
export const waitForToast = (text: string) => waitUntil(({ home }) => home.remindSetting.content === text);

/** Waits until a page is headed by this, even if a layer covers it. */
export const waitForHeading = (name: string) =>
  waitUntil(() =>
    screen.queryAllByText(name, { includeHiddenElements: true }).some((found) => {
      let around: typeof found | null = found;
      while (around && around.props.role !== 'heading') around = around.parent;
      return around !== null;
    }),
  );

type Shown = { parent: Shown | null; props: { refreshControl?: { props: { onRefresh(): void } } } };
/** Pulls the list in which this stands. */
export function pullDown({ parent, props }: Shown) {
  if (props.refreshControl) props.refreshControl.props.onRefresh();
  else if (parent) pullDown(parent);
}

/** The screens that are open, the lowest first. */
export const openScreens = () => (getRootState().routes ?? []).map(({ name }) => name).join();

/** Opens the whole app on a phone; `user` presses and types, `press` waits for a button of that name. */
export async function openApp() {
  await render(<App />);
  const user = userEvent.setup();
  const press = async (name: string | RegExp, role = 'button') => user.press(await screen.findByRole(role, { name }));
  return { screen, user, press };
}

/** The same for somebody who has a course open; its home itself doesn't show. */
export async function openAppInCourse(phone: string, course: Partial<Course>) {
  await startAs(phone);
  const opened = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  dispatch(HomeActions.setCourse(course as Course));
  return opened;
}
