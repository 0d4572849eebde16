import { html } from 'hono/html';
import { page } from './page';

/** What a page can do with the app, a button each: for people who write pages, and for the tests. */
const actions = {
  查看图片: "Toolkits.onShowImage(location.origin + '/static/logo/40A9FF.svg', '校徽')",
  打开本页: "Toolkits.onOpenWebview(location.href, '又一页', true)",
  打开站外网页: "Toolkits.onOpenWebview(location.href.replace('localhost', '127.0.0.1') + '#/', '站外网页', true)",
  返回: 'Toolkits.onGoBack()',
  登录失效: 'Toolkits.onTokenInvalid()',
  等待两个回答: `['甲', '乙'].forEach(function (name) {
    WebViewJavascriptBridge.callHandler('onLoaded', {}, function () { say(name + '已回答'); });
  })`,
  无效消息: `['null', '[]', '文字', '{"handlerName":"constructor","callbackId":"x"}', '{"handlerName":"unknown"}']
    .forEach(function (text) { ReactNativeWebView.postMessage(text); })`,
};

const script = `
  function say(text) { document.getElementById('said').append(text, document.createElement('br')); }
  function run(button) { Function(button.dataset.run)(); }
  var names = ['access_token', 'refresh_token', 'access_group_token'];
  var given = names.filter(function (name) { return localStorage.getItem(name) !== null; });
  say(given.length ? '收到登录信息：' + given.join('、') : '没有收到登录信息');
  window.ReactNativeSendCustomMessage = function (text) { say('应用通知：' + text); };
`;

/** Tells which sign-in data it was given, never their values. On another host name it is a foreign site's page. */
export const bridgePage = () =>
  page(
    '页面与应用',
    html`${Object.entries(actions).map(
      ([name, run]) => html`<button data-run="${run}" onclick="run(this)">${name}</button>`,
    )}
      <p id="said"></p>`,
    script,
  );
