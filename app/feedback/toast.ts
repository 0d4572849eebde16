import { HomeActions } from '#/actions';
import type { TypedAction } from '#/actions/action';
import type { ToastRecord } from '#/domain/dialog';
import { whileWaiting } from '#/session/sending';
import { dispatch, dispatchAsync, readState } from '#/session/session';

let timer: ReturnType<typeof setTimeout> | undefined;

function show(icon: ToastRecord['icon'], content: string, seconds: number, afterShown?: () => void) {
  clearTimeout(timer);
  dispatch(HomeActions.setRemindModalSetting({ visible: true, content, icon }));
  // Set before the callback, which may already close this toast or show the next one.
  timer = setTimeout(toast_cancel, seconds * 1000);
  afterShown?.();
}

/** A new toast replaces the current one. */
export const toast_success = (content: string, seconds = 1.5) => show('agree', content, seconds);
/** Some refusals come without a reason. */
export const toast_fail = (content: string, seconds = 1.5) => show('close', content || '未知错误', seconds);
export const toast_info = (content: string, seconds = 1.5) => show('', content, seconds);
/** For longer work; the user can't dismiss it. `afterShown` starts the work. */
export const toast_loading = (content = '', seconds = 6, afterShown?: () => void) =>
  show('loading', content, seconds, afterShown);

export function toast_cancel() {
  clearTimeout(timer);
  dispatch(HomeActions.setRemindModalSetting({ visible: false, content: '', icon: '' }));
}

/** Shows a toast if the server has accepted the request. */
export async function toastSuccess<Answer extends { success: boolean } | undefined>(
  request: Promise<Answer>,
  text: string,
) {
  const answer = await request;
  if (answer?.success) toast_success(text);
  return answer;
}

export const UNREACHABLE = '网络请求失败，请检查网络！';
export const toastUnreachable = () => toast_fail(UNREACHABLE);

const toast = () => readState(({ home }) => home.remindSetting);

/** Work that is quicker shows no spinner. */
const SPINNER_DELAY_MS = 150;
/** the time limit of a request */
const SPINNER_SECONDS = 10;
/**
 * For work that the user waits for, where no button shows that it runs: shows a spinner, and a toast if the server
 * doesn't respond. Other toasts shown meanwhile stay.
 */
export async function withSpinner<T>(work: () => Promise<T>, text = '') {
  const before = toast();
  let spinner: ToastRecord | undefined;
  const timer = setInterval(() => {
    // An open dialog waits for the user: a spinner above it would be wrong.
    if (readState(({ home }) => home.alertDialog).visible) return spinner === toast() ? toast_cancel() : undefined;
    // A toast shown since then stays for its time.
    if (toast() !== before && toast().visible) return;
    toast_loading(text, SPINNER_SECONDS);
    spinner = toast();
  }, SPINNER_DELAY_MS);
  try {
    return await whileWaiting(work);
  } finally {
    clearInterval(timer);
    if (spinner && spinner === toast()) toast_cancel();
  }
}
/** Dispatches an action, with a spinner until its flow ends. */
export const dispatchWithSpinner = (action: TypedAction<unknown>) => void withSpinner(() => dispatchAsync(action));
