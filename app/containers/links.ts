import { toast_info } from '#/feedback/toast';
import { dealScheme } from '#/flows/links';
import { getRootState } from '#/session/navigation';
import { session } from '#/session/session';

/** `orvia://from-web?…`, or in a browser `https://…/from-web?…` */
const FROM_WEB = /^[\w+.-]+:\/\/(?:[^/?]*\/)?from-web\/?\?(.*)$/;

/** Queries of links that wait for the app to be ready. */
const waiting: string[] = [];

export function receiveLink(address: string) {
  const query = FROM_WEB.exec(address)?.[1];
  if (query === undefined) return;
  waiting.push(query);
  followLinks();
}

/** Runs with every link and every change of screens: a link may open the app, which first decides where it goes. */
export function followLinks() {
  const screens = getRootState().routes?.map(({ name }) => name) ?? ['init'];
  // Somebody who is signed in may still have to choose a space.
  const ready = session.isLogin ? screens.includes('root') : !screens.includes('init');
  if (!ready || !waiting.length) return;
  const queries = waiting.splice(0);
  if (session.isLogin) queries.forEach(dealScheme);
  else toast_info('检测到未登录，资源无法展示');
}
