import { toast_info } from '#/feedback/toast';
import { dealScheme } from '#/flows/links';
import { getRootState } from '#/session/navigation';
import { session } from '#/session/session';

/** `orvia://from-web?…`, or in a browser `https://…/from-web?…` */
const FROM_WEB = /^[\w+.-]+:\/\/(?:[^/?]*\/)?from-web\/?\?(.*)$/;

/** Queries of links that came before the app was ready. */
const pending: string[] = [];

export function receiveLink(address: string) {
  const query = FROM_WEB.exec(address)?.[1];
  if (query === undefined) return;
  pending.push(query);
  followLinks();
}

/** Runs after each link and each navigation: a link that starts the app has to wait for the start-up screen. */
export function followLinks() {
  const screens = getRootState().routes?.map(({ name }) => name) ?? ['init'];
  // A signed-in user may still have to choose a space.
  const isReady = session.isLogin ? screens.includes('root') : !screens.includes('init');
  if (!isReady || !pending.length) return;
  const queries = pending.splice(0);
  if (session.isLogin) queries.forEach(dealScheme);
  else toast_info('检测到未登录，资源无法展示');
}
