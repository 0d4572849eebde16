import { getApiPrefix } from '#/net/prefix';
import { isReachable, onNetwork } from '#/platform/network';
import { wait } from '#/platform/wait';

/** `none`: the device has no network; `unservice`: it has one, but the school does not answer. */
export type NetStatus = 'none' | 'unservice' | 'connected';

const PATIENCE = 10_000;
const USUALLY = 30_000;
const WHILE_LOST = 5_000;

function answers(address: string) {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), PATIENCE);
  return isReachable(address, abort.signal).finally(() => clearTimeout(timer));
}

/** One lost exchange is nothing unusual on a phone. */
async function schoolAnswers() {
  const service = getApiPrefix('baseApi_inner');
  if (!service) return true;
  const address = `${service}ta_node/version`;
  return (await answers(address)) || (await wait(1000).then(() => answers(address)));
}

/** Reports every change of the connection to the school; it begins as `connected`. */
export function watchNetStatus(report: (status: NetStatus) => void) {
  let status: NetStatus = 'connected';
  let timer: ReturnType<typeof setTimeout>;
  /** Each look makes the ones before it obsolete. */
  let looks = 0;

  async function look(connected: boolean) {
    const mine = ++looks;
    clearTimeout(timer);
    const now = !connected ? 'none' : (await schoolAnswers()) ? 'connected' : 'unservice';
    if (mine !== looks) return;
    if (now !== status) report(now);
    status = now;
    if (connected) timer = setTimeout(() => look(true), now === 'connected' ? USUALLY : WHILE_LOST);
  }

  const forget = onNetwork(look);
  return () => {
    looks++;
    clearTimeout(timer);
    forget();
  };
}
