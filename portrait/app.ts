import { type Patch, patched, patchTo } from '#/domain/difference';
import type { Given, Gotten, PageCall, WrittenText } from '#/domain/pageCalls';

/** What the app puts into the page. On phones it comes only after the page's own scripts. */
type Bridge = {
  callHandler(name: string, data: unknown, onAnswer?: (answer?: string) => void): void;
};
declare global {
  interface Window {
    WebViewJavascriptBridge?: Bridge;
  }
}

const bridge = () =>
  new Promise<Bridge>((resolve) => {
    const look = () => {
      if (window.WebViewJavascriptBridge) resolve(window.WebViewJavascriptBridge);
      else setTimeout(look, 10);
    };
    look();
  });

type Told = 'onLoaded' | 'onGoBack' | 'onShowImage' | 'onUnsaved';
/** Tells the app something that needs no answer: that this page has loaded, say, or should close. */
export const tell = async (name: Told, data: object = {}) => (await bridge()).callHandler(name, data);

async function call<Answer>(handler: string, data: object): Promise<Answer> {
  const app = await bridge();
  return new Promise((resolve) => {
    app.callHandler(handler, data, (answer) => resolve(answer && JSON.parse(answer)));
  });
}

export const ask = <Name extends PageCall>(name: Name, fields: Given<Name>) =>
  call<Gotten<Name>>('onAsk', { name, fields });

/** Hands over a text that the app stores. It answers when it is done, whether that went well or not. */
export const submitReflection = (written: { title: string; content: string }) =>
  call<undefined>('onReflectEditSubmit', written);

/** Has a text stored that was made from `before`, and gives what comes of it. */
export async function store(
  content: string,
  before: string,
  send: (written: WrittenText) => Promise<Patch | undefined>,
) {
  const change = await send({ content, before: patchTo(before, content) });
  return change && patched(content, change);
}

/** For texts that the screen around the page stores. */
export const report = (content: string, before: string) =>
  store(content, before, (written) => call('onRichChange', written));
