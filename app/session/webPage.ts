import { session } from './session';

/** Speaks to the open web page, if there is one: a question set or a discussion. */
export const tellPage = (type: string, data: object) =>
  session.webview?.postMessage(JSON.stringify({ type: 'custom', data: { type, data } }));

/** The page loads its content anew. */
export const refreshPage = () => tellPage('refresh', {});
