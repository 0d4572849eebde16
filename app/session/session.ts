import type { Action, Store } from 'redux';
import type { Answer, Sent } from '#/actions/action';
import type { ApiTable } from '#/domain/school';
import type { RootState } from '#/state';

/** The one open web page that others may speak to, such as a question set during a class. */
type OpenPage = { postMessage(text: string): void };

/** What holds for the whole app while it runs. */
export const session = {
  isLogin: false,
  /** Base addresses of the chosen school's services. */
  school_api: {} as ApiTable,
  /** Opens a course to a visitor, reviewer or supervisor who is no member of it. */
  access_group_token: null as string | null,
  /** When the user last touched a page of the open course; nothing while no course is open. */
  group_touch_time: null as number | null,
  webview: null as OpenPage | null,
  /** What the user has written and the school may not have yet. Signing out leaves it on the device. */
  desk: null as object | null,
  /** How far the user has come in films and sounds, where the school may not know it yet. */
  watched: null as object | null,
};

let store: Store<RootState> | undefined;

/** The shell hands in the store before anything is shown. */
export function openSession(opened: Store<RootState>) {
  store = opened;
  ahead.clear();
  Object.assign(session, {
    isLogin: false,
    school_api: {},
    access_group_token: null,
    group_touch_time: null,
    webview: null,
    desk: null,
    watched: null,
  });
}

export const dispatch = (action: Action) => void store?.dispatch(action);

/** Answers to questions that were sent ahead, until somebody asks them. */
const ahead = new Map<string, Promise<Answer<never>>>();

/** Sends an action and waits for what its flow comes to. An answer always comes, if only that there is none. */
export function dispatchAsync<Data>(action: Sent<unknown, Data>) {
  const question = ahead.size ? JSON.stringify(action) : '';
  const answer = ahead.get(question);
  ahead.delete(question);
  return answer ?? new Promise<Answer<Data>>((settle) => dispatch({ ...action, settle } as Action));
}

/** Later, much may have changed. */
const SOON = 5000;
/** Asks what a screen will ask that is still on its way: that one gets this answer, if it opens soon. */
export function prefetch(action: Sent<unknown, unknown>) {
  const question = JSON.stringify(action);
  const answer = dispatchAsync(action);
  ahead.set(question, answer as Promise<Answer<never>>);
  setTimeout(() => ahead.delete(question), SOON);
  return answer;
}

export function readState<T>(read: (state: RootState) => T) {
  if (!store) throw new Error('The app has no store yet');
  return read(store.getState());
}
