import type { Given, Gotten, PageCall } from '#/domain/pageCalls';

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

/** Tells the app something that it understands from every page: that this one has loaded, or should close. */
export const tell = async (name: 'onLoaded' | 'onGoBack' | 'onShowImage', data: object = {}) =>
  (await bridge()).callHandler(name, data);

export async function ask<Name extends PageCall>(name: Name, fields: Given<Name>): Promise<Gotten<Name>> {
  const app = await bridge();
  return new Promise((resolve) => {
    app.callHandler('onAsk', { name, fields }, (answer) => resolve(answer && JSON.parse(answer)));
  });
}
