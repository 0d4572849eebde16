import { HomeActions } from '#/actions';
import { put } from '#/session/session';

type Icon = 'agree' | 'close' | 'loading' | '';

let timer: ReturnType<typeof setTimeout> | undefined;
/** Counts the calls, so that a busy toast notices when its own work has already shown another one. */
let calls = 0;

function show(icon: Icon, content: string, seconds: number, afterShown?: () => void) {
  clearTimeout(timer);
  const call = ++calls;
  put(HomeActions.setRemindModalSetting({ visible: true, content, icon }));
  afterShown?.();
  if (call === calls) timer = setTimeout(toast_cancel, seconds * 1000);
}

/** Short feedback to the user. A new toast takes the place of the one that is showing. */
export const toast_success = (content: string, seconds = 1.5) => show('agree', content, seconds);
export const toast_fail = (content: string, seconds = 1.5) => show('close', content, seconds);
export const toast_info = (content: string, seconds = 1.5) => show('', content, seconds);
/** For work that takes a while; the user cannot tap it away. `afterShown` starts the work. */
export const toast_loading = (content = '', seconds = 6, afterShown?: () => void) =>
  show('loading', content, seconds, afterShown);

export function toast_cancel() {
  clearTimeout(timer);
  calls++;
  put(HomeActions.setRemindModalSetting({ visible: false, content: '', icon: '' }));
}
