import { applyPatch, createPatch, type Patch } from '#/domain/diff';
import type { CallPayload, CallResult, PageCall, WrittenText } from '#/domain/pageCalls';
import type { ReflectionText } from '#/domain/reflections';

/** Injected by the app. On phones that happens only after the page's own scripts have run. */
type Bridge = {
  callHandler(name: string, data: unknown, onAnswer?: (answer?: string) => void): void;
  registerHandler(name: string, handler: (data: never) => void): void;
};
declare global {
  interface Window {
    WebViewJavascriptBridge?: Bridge;
  }
}

const bridge = () =>
  new Promise<Bridge>((resolve) => {
    const check = () => {
      if (window.WebViewJavascriptBridge) resolve(window.WebViewJavascriptBridge);
      else setTimeout(check, 10);
    };
    check();
  });

type AppEvent = 'onLoaded' | 'onGoBack' | 'onShowImage' | 'onUnsaved';
/** Sends the app an event without a response, such as that this page has loaded or should close. */
export const notifyApp = async (name: AppEvent, data: object = {}) => (await bridge()).callHandler(name, data);

async function call<Answer>(handler: string, data: object): Promise<Answer> {
  const app = await bridge();
  return new Promise((resolve) => {
    app.callHandler(handler, data, (answer) => resolve(answer && JSON.parse(answer)));
  });
}

/** Calls back when the app sends newer data than the page has loaded. */
export const onNewData = async (handler: (data: never) => void) =>
  (await bridge()).registerHandler('onNewData', handler);

/** Calls back when the app begins to upload a picture for this page, and when that has ended. */
export const onUploading = async (handler: (state: { isUploading: boolean }) => void) =>
  (await bridge()).registerHandler('onUploading', handler);

export const callApp = <Name extends PageCall>(name: Name, fields: CallPayload<Name>) =>
  call<CallResult<Name>>('onAsk', { name, fields });

/** Has the app save a reflection. Resolves when that has ended, whether it worked or not. */
export const submitReflection = (reflection: ReflectionText) => call<undefined>('onReflectEditSubmit', reflection);

let composing = false;
const setComposing = ({ type }: Event) => {
  composing = type === 'compositionstart';
};
// In the capture phase, before the editor reports its text.
addEventListener('compositionstart', setComposing, true);
addEventListener('compositionend', setComposing, true);
/** Whether an input method is composing a word. */
export const isComposing = () => composing;

/** Saves a text that was made from `before`. Resolves with the stored text, in which changes of others are merged. */
export async function saveText(
  content: string,
  before: string,
  send: (written: WrittenText) => Promise<Patch | undefined>,
) {
  const change = await send({ content, before: createPatch(before, content), isComposing: isComposing() });
  return change && applyPatch(content, change);
}

/** The same for texts that are saved by the app's screen around this page. */
export const saveByScreen = (content: string, before: string) =>
  saveText(content, before, (written) => call('onRichChange', written));
