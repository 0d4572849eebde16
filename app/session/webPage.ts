import { session } from './session';

/** Sends a message to the open web page, such as a question set or a discussion, if there is one. */
export const postToPage = (type: string, data: object) =>
  session.webview?.postMessage(JSON.stringify({ type: 'custom', data: { type, data } }));

/** Has the page reload its content. */
export const refreshPage = () => postToPage('refresh', {});
