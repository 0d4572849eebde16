import { onForeground } from '#/platform/appState';
import { isReachable, onNetwork } from '#/platform/network';
import { settings } from '#/platform/settings';
import { backoffDelay, wait } from '#/platform/wait';
import { getApiPrefix } from './prefix';

/** `none`: the device has no network; `unservice`: it has one, but the server does not respond. */
export type NetStatus = 'none' | 'unservice' | 'connected';

const PROBE_TIMEOUT_MS = 10_000;
const PROBE_INTERVAL_MS = 30_000;

function responds(address: string) {
  const abort = new AbortController();
  const timer = setTimeout(() => abort.abort(), PROBE_TIMEOUT_MS);
  return isReachable(address, abort.signal).finally(() => clearTimeout(timer));
}

const SECOND_TRY_DELAY_MS = 1000;
/** Tries twice: phones often lose a single request. The second try has another path, since one may fail alone. */
async function serverResponds() {
  const service = getApiPrefix('baseApi_inner');
  // Before a school is chosen, only the host that lists the schools is known.
  const address = service || settings.school();
  const first = service ? `${service}ta_node/version` : address;
  return (await responds(first)) || (await wait(SECOND_TRY_DELAY_MS).then(() => responds(address)));
}

type Listener = (status: NetStatus) => void;
const listeners = new Set<Listener>();
let status: NetStatus = 'connected';
let timer: ReturnType<typeof setTimeout>;
/** failed checks in a row */
let failures = 0;
let hasNetwork = true;
/** The id of the latest check: the results of earlier ones are dropped. */
let latestCheck = 0;
let unsubscribeNetwork = () => {};

async function check() {
  // The first network state may come after the last listener has gone.
  if (!listeners.size) return;
  const id = ++latestCheck;
  clearTimeout(timer);
  const now = !hasNetwork ? 'none' : (await serverResponds()) ? 'connected' : 'unservice';
  if (id !== latestCheck) return;
  const changed = now !== status;
  status = now;
  failures = now === 'connected' ? 0 : failures + 1;
  if (hasNetwork) timer = setTimeout(check, failures ? backoffDelay(failures) : PROBE_INTERVAL_MS);
  if (changed) for (const listener of [...listeners]) listener(now);
}

/** Calls back after every change of the connection, and at once if it is lost. Polls only while there are listeners. */
export function watchNetStatus(listener: Listener) {
  listeners.add(listener);
  if (listeners.size === 1) {
    status = 'connected';
    unsubscribeNetwork = onNetwork((connected) => {
      hasNetwork = connected;
      void check();
    });
  } else if (status !== 'connected') listener(status);
  return () => {
    listeners.delete(listener);
    if (listeners.size) return;
    latestCheck++;
    clearTimeout(timer);
    unsubscribeNetwork();
  };
}

const staleHandlers = new Set<() => void>();
/**
 * When the app returns to the foreground, network, responses and events come back one by one: handlers run once for
 * all.
 */
const STALE_DELAY_MS = 300;
/** A whole class may return at the same moment. */
const STALE_JITTER_MS = 1500;
/** The handlers to run. One that is added during the delay is not among them: its screen has just loaded. */
const pending = new Set<() => void>();
let isScheduled = false;
/**
 * Makes screens reload. Also for the event channel, which has a connection of its own: events are lost while that is
 * broken, even if the server responds to requests.
 */
export function markStale() {
  for (const handler of staleHandlers) pending.add(handler);
  if (isScheduled) return;
  isScheduled = true;
  setTimeout(
    () => {
      isScheduled = false;
      const handlers = [...pending];
      pending.clear();
      for (const handler of handlers) if (staleHandlers.has(handler)) handler();
    },
    STALE_DELAY_MS + Math.random() * STALE_JITTER_MS,
  );
}

/**
 * Calls back when data may be stale: shortly after the app returns to the foreground, the server responds again, the
 * event channel is back or a change has failed. Several of these at the same time call back once.
 */
export function onStale(handler: () => void) {
  const subscriptions = [
    watchNetStatus((now) => {
      if (now === 'connected') markStale();
    }),
    onForeground(markStale),
  ];
  staleHandlers.add(handler);
  return () => {
    for (const unsubscribe of subscriptions) unsubscribe();
    staleHandlers.delete(handler);
  };
}
/** Calls back after this time, or earlier if `onStale` does. Returns a function that cancels it. */
export function retryAfter(time: number, handler: () => void) {
  const cancel = () => {
    clearTimeout(retryTimer);
    unsubscribe();
  };
  const retry = () => {
    cancel();
    handler();
  };
  const retryTimer = setTimeout(retry, time);
  const unsubscribe = onStale(retry);
  return cancel;
}

let isRechecking = false;
/**
 * Checks the connection at once, not at the next poll, when the outcome of a request contradicts the known status. Only
 * one such check runs at a time: failing requests would restart it again and again.
 */
export function recheckConnection(hasAnswered = false) {
  if (!listeners.size || hasAnswered === (status === 'connected') || isRechecking) return;
  isRechecking = true;
  void check().finally(() => {
    isRechecking = false;
  });
}
