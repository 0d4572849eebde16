import { render, screen, userEvent } from '@testing-library/react-native';
import { HomeActions } from '#/actions';
import App from '#/containers/App';
import { getStore, runFirstFlows, runLaterFlows, stopFlows } from '#/containers/store';
import type { Course } from '#/domain/records';
import { toast_cancel } from '#/feedback/toast';
import { encryptFields } from '#/flows/fieldKeys';
import { QMApi } from '#/net/api';
import { hasPendingRequests } from '#/net/request';
import type { ApiResponse } from '#/net/response';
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
  // A late 401 would sign out the next test.
  if (pendingCount) await waitForIdle();
});

/** Starts the app without its screens: store, flows and session, with the demo school chosen. */
export async function startFlows() {
  const store = getStore();
  runFirstFlows();
  runLaterFlows();
  openSession(store);
  const apis = await getCurrentSchoolApi('demo');
  await saveCurrentSchool({ school: { code: 'demo', name: '示范大学' }, apis: apis ?? {}, version: APP_VERSION });
  return store;
}

/** The same with a signed-in user. */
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

type Truthy<T> = Exclude<NonNullable<Awaited<T>>, 0 | '' | false>;
/** Waits until `read` returns something truthy, or a promise of it, and returns that. */
export async function waitUntil<T>(read: (state: RootState) => T): Promise<Truthy<T>> {
  for (const end = Date.now() + 15_000; Date.now() < end; ) {
    const result = await readState(read);
    if (result) return result as Truthy<T>;
    await wait(5);
  }
  throw new Error(`Never became true: ${read}`);
}

let pendingCount = 0;
const { fetch } = globalThis;
globalThis.fetch = (...request) => {
  pendingCount++;
  return fetch(...request).finally(() => {
    pendingCount--;
  });
};
/** For checks that something doesn't happen: waits until all responses have come and been handled. */
export async function waitForIdle() {
  for (let idle = 0; idle < 2; idle = pendingCount || hasPendingRequests() ? 0 : idle + 1) await wait(20);
}

/** Waits until this is the latest toast, also if it has closed by then. */
export const waitForToast = (text: string) => waitUntil(({ home }) => home.remindSetting.content === text);

/** Waits for a heading with this name, even if a dialog covers it. */
export const waitForHeading = (name: string) =>
  waitUntil(() =>
    screen.queryAllByText(name, { includeHiddenElements: true }).some((text) => {
      let element: typeof text | null = text;
      while (element && element.props.role !== 'heading') element = element.parent;
      return element !== null;
    }),
  );

type Element = { parent: Element | null; props: { refreshControl?: { props: { onRefresh(): void } } } };
/** Pulls to refresh the list that contains this element. */
export function pullToRefresh({ parent, props }: Element) {
  if (props.refreshControl) props.refreshControl.props.onRefresh();
  else if (parent) pullToRefresh(parent);
}

/** The names of the open screens, from the bottom of the stack. */
export const openScreenNames = () => (getRootState().routes ?? []).map(({ name }) => name).join();

/** Renders the whole app. `user` presses and types, `press` waits for a button with that name. */
export async function openApp() {
  await render(<App />);
  const user = userEvent.setup();
  const press = async (name: string | RegExp, role = 'button') => user.press(await screen.findByRole(role, { name }));
  return { screen, user, press };
}

/** The same for a signed-in user with an open course in the store; the home tab shows. */
export async function openAppInCourse(phone: string, course: Partial<Course>) {
  await startAs(phone);
  const opened = await openApp();
  await waitUntil(() => getRouter().name === 'Home');
  dispatch(HomeActions.setCourse(course as Course));
  return opened;
}

/** The data of an answer that must have come. */
export async function dataOf<A>(asked: Promise<ApiResponse<A>>) {
  const answer = await asked;
  if (!answer?.success) throw new Error(answer?.message ?? 'no answer');
  return answer.data;
}
