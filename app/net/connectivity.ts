import { onForeground } from '#/platform/appState';
import { isReachable, onNetwork } from '#/platform/network';
import { settings } from '#/platform/settings';
import { backoffDelay, wait } from '#/platform/wait';
import { getApiPrefix } from './prefix';

/** `none`: the device has no network; `unservice`: it has one, but the school does not answer. */
export type NetStatus = 'none' | 'unservice' | 'connected';

const PATIENCE = 10_000;
const USUALLY = 30_000;

function answers(address: string) {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), PATIENCE);
  return isReachable(address, abort.signal).finally(() => clearTimeout(timer));
}

/** One lost exchange is nothing unusual on a phone. */
async function schoolAnswers() {
  const service = getApiPrefix('baseApi_inner');
  // Before a school is chosen, it is the host that lists them.
  const address = service ? `${service}ta_node/version` : settings.school();
  return (await answers(address)) || (await wait(1000).then(() => answers(address)));
}

type Report = (status: NetStatus) => void;
const listeners = new Set<Report>();
let status: NetStatus = 'connected';
let timer: ReturnType<typeof setTimeout>;
/** looks in a row that found the school lost */
let losses = 0;
let hasNetwork = true;
/** Each look makes the ones before it obsolete. */
let looks = 0;
let forgetNetwork = () => {};

async function look() {
  // The device may answer after the last listener has gone.
  if (!listeners.size) return;
  const mine = ++looks;
  clearTimeout(timer);
  const now = !hasNetwork ? 'none' : (await schoolAnswers()) ? 'connected' : 'unservice';
  if (mine !== looks) return;
  const changed = now !== status;
  status = now;
  losses = now === 'connected' ? 0 : losses + 1;
  if (hasNetwork) timer = setTimeout(look, losses ? backoffDelay(losses) : USUALLY);
  if (changed) for (const report of [...listeners]) report(now);
}

/** Reports every change of the connection to the school, and at once that it is lost. Nobody looks while nobody listens. */
export function watchNetStatus(report: Report) {
  listeners.add(report);
  if (listeners.size === 1) {
    status = 'connected';
    forgetNetwork = onNetwork((connected) => {
      hasNetwork = connected;
      void look();
    });
  } else if (status !== 'connected') report(status);
  return () => {
    listeners.delete(report);
    if (listeners.size) return;
    looks++;
    clearTimeout(timer);
    forgetNetwork();
  };
}

const followers = new Set<() => void>();
/** Who takes the phone out of the pocket gets network, answers and events one by one: it is one return. */
const TOGETHER = 300;
/** A whole class returns at the same moment. */
const SPREAD = 1500;
/** Who has missed something, and is told soon. Who comes meanwhile has just asked. */
const away = new Set<() => void>();
let isReturning = false;
function wakeSoon() {
  for (const handler of followers) away.add(handler);
  if (isReturning) return;
  isReturning = true;
  setTimeout(
    () => {
      isReturning = false;
      const told = [...away];
      away.clear();
      for (const handler of told) if (followers.has(handler)) handler();
    },
    TOGETHER + Math.random() * SPREAD,
  );
}

/**
 * Calls back when events may have been missed: soon after the user returns to the app, the school answers again, or its
 * events arrive again, and once for all that.
 */
export function onStale(handler: () => void) {
  const subscriptions = [
    watchNetStatus((now) => {
      if (now === 'connected') wakeSoon();
    }),
    onForeground(wakeSoon),
  ];
  followers.add(handler);
  return () => {
    for (const forget of subscriptions) forget();
    followers.delete(handler);
  };
}
/** Calls back after so long, or as soon as the line or the user is back. What it gives back calls that off. */
export function retryAfter(time: number, handler: () => void) {
  const stop = () => {
    clearTimeout(waiting);
    forget();
  };
  const end = () => {
    stop();
    handler();
  };
  const waiting = setTimeout(end, time);
  const forget = onStale(end);
  return stop;
}
/** Events come by a line of their own. What they told while it was broken is lost, even if the school answered. */
export const markStale = wakeSoon;

let isDoubted = false;
/**
 * Where an answer did not come, or came although the school was lost, that is looked into at once, not at the next turn.
 * Further doubts wait for that look, or it would never end while answers keep failing.
 */
export function recheckConnection(hasAnswered = false) {
  if (!listeners.size || hasAnswered === (status === 'connected') || isDoubted) return;
  isDoubted = true;
  void look().finally(() => {
    isDoubted = false;
  });
}
