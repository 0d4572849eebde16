import { HomeActions } from '#/actions';
import type { Answer, Refused, Sent } from '#/actions/action';
import type { ToastRecord } from '#/domain/dialog';
import { dispatch, dispatchAsync, readState } from '#/session/session';

let timer: ReturnType<typeof setTimeout> | undefined;

function show(icon: ToastRecord['icon'], content: string, seconds: number, afterShown?: () => void) {
  clearTimeout(timer);
  dispatch(HomeActions.setRemindModalSetting({ visible: true, content, icon }));
  // Before the work, which may already end this toast or show the next one.
  timer = setTimeout(toast_cancel, seconds * 1000);
  afterShown?.();
}

/** Short feedback to the user. A new toast takes the place of the one that is showing. */
export const toast_success = (content: string, seconds = 1.5) => show('agree', content, seconds);
/** Some refusals come without a reason. */
export const toast_fail = (content: string, seconds = 1.5) => show('close', content || '未知错误', seconds);
export const toast_info = (content: string, seconds = 1.5) => show('', content, seconds);
/** For work that takes a while; the user cannot tap it away. `afterShown` starts the work. */
export const toast_loading = (content = '', seconds = 6, afterShown?: () => void) =>
  show('loading', content, seconds, afterShown);

export function toast_cancel() {
  clearTimeout(timer);
  dispatch(HomeActions.setRemindModalSetting({ visible: false, content: '', icon: '' }));
}

/** Ends a busy toast. What else the user was told meanwhile stays. */
export function toast_done() {
  if (readState(({ home }) => home.remindSetting).icon === 'loading') toast_cancel();
}

export const UNREACHABLE = '网络请求失败，请检查网络！';
export const toastUnreachable = () => toast_fail(UNREACHABLE);

const toast = () => readState(({ home }) => home.remindSetting);

/** An answer that comes sooner needs no sign that it is on its way. */
const BLINK = 150;
/** as long as an answer may take */
const LONGEST = 10;
/** For what somebody has asked for by a button that doesn't show it. What they are told meanwhile stays. */
export async function withSpinner<T>(work: () => Promise<T>, text = '') {
  const before = toast();
  let mine: ToastRecord | undefined;
  const timer = setInterval(() => {
    // A question waits for the user, not for the work.
    if (readState(({ home }) => home.alertDialog).visible) return mine === toast() ? toast_cancel() : undefined;
    // What the user has been told since then stays for its time.
    if (toast() !== before && toast().visible) return;
    toast_loading(text, LONGEST);
    mine = toast();
  }, BLINK);
  try {
    return await work();
  } finally {
    clearInterval(timer);
    if (mine && mine === toast()) toast_cancel();
  }
}
/** The same for an action that nobody waits for otherwise. */
export const dispatchWithSpinner = (action: Sent<unknown>) => void withSpinner(() => dispatchAsync(action));

/** For an answer that the user waits for. Not every lost request tells them so by itself, nor does a broken answer. */
export async function toastIfNoResponse<A>(asked: Promise<A | undefined>) {
  const before = toast();
  const answer = await asked;
  const { success, code, message } = Object(answer) as Partial<Refused>;
  // An error page may look like a refusal, but has no code of the school's.
  const isBroken = success === false && !code;
  const told = toast() !== before && toast().icon === 'close';
  if ((!answer || isBroken) && !told) toastUnreachable();
  // Nobody goes on to tell a reason that there isn't.
  return isBroken && !message ? undefined : answer;
}

/** For requests that say nothing of a refusal by themselves, as those to the course platform: the user reads its reason. */
export async function toastIfRefused<Data>(asked: Promise<Answer<Data>>) {
  const answer = await asked;
  if (answer && !answer.success) toast_fail(answer.message);
  return answer;
}
