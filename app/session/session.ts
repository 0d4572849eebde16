import type { Action, Store } from 'redux';
import type { ApiResponse, TypedAction } from '#/actions/action';
import type { ApiTable } from '#/domain/school';
import type { RootState } from '#/state';

/**
 * The open web page that the app can send messages to, such as a question set during a class. `written` is the text in
 * its fields, once the user has changed it.
 */
type OpenPage = { postMessage(text: string): void; written?: string };

const initial = {
  isLogin: false,
  /** Base addresses of the chosen school's services. */
  school_api: {} as ApiTable,
  /** Lets a visitor, reviewer or supervisor into a course of which they are no member. */
  access_group_token: null as string | null,
  /** When the user last touched a page of the current course; `null` while there is none. */
  group_touch_time: null as number | null,
  webview: null as OpenPage | null,
  /** Texts that the user has written and the server may not have yet. Signing out leaves them on the device. */
  drafts: null as object | null,
  /** Playback positions that the server may not have yet. */
  watchReports: null as object | null,
};
/** Global state outside the store. */
export const session = { ...initial };

let store: Store<RootState> | undefined;

/** Called with the new store before the first render. */
export function openSession(opened: Store<RootState>) {
  store = opened;
  prefetched.clear();
  Object.assign(session, initial);
}

export const dispatch = (action: Action) => void store?.dispatch(action);

/** Results of prefetched actions, by action, until they are used. */
const prefetched = new Map<string, Promise<ApiResponse<never>>>();

/** Dispatches an action and resolves with the result of its flow; `undefined` if there was no response. */
export function dispatchAsync<Data>(action: TypedAction<unknown, Data>) {
  const key = prefetched.size ? JSON.stringify(action) : '';
  const answer = prefetched.get(key);
  prefetched.delete(key);
  return answer ?? new Promise<ApiResponse<Data>>((settle) => dispatch({ ...action, settle } as Action));
}

const PREFETCH_TTL_MS = 5000;
/** Sends the request of a screen that is about to open: its own `dispatchAsync` then gets this result. */
export function prefetch(action: TypedAction<unknown, unknown>) {
  const key = JSON.stringify(action);
  const answer = dispatchAsync(action);
  prefetched.set(key, answer as Promise<ApiResponse<never>>);
  setTimeout(() => prefetched.delete(key), PREFETCH_TTL_MS);
  return answer;
}

export function readState<T>(read: (state: RootState) => T) {
  if (!store) throw new Error('The app has no store yet');
  return read(store.getState());
}
