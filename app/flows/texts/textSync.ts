import { isEqual } from '#/domain/json';
import type { Content } from '#/domain/merging';
import { findBase, isSingleDeletion, mergeLocal, mergeRemote } from '#/domain/textVersions';
import type { ApiResponse, RefusedResponse } from '#/net/response';

/*
 * The life of a save: an edit becomes the last of the `steps` (`applyEdit`). Each poll reads the server's text, merges
 * what others have changed into all steps (`rebaseSteps`) and, after the debounce, sends the last one (`syncOnce`).
 *
 * People can overwrite each other's saves, so the steps of the last seconds are kept. The one from which the server's
 * text was made is the base of the merge: words that it has and the server lacks were deleted; words that only later
 * steps have were overwritten or not sent yet, and are saved.
 *
 * `domain/textVersions.ts` calls the texts of the steps `versions`.
 */

/** Delay of the first save: the beginnings of two people's sentences can't be told apart by a single letter. */
const FIRST_SAVE_DELAY_MS = 1000;
/** Whole sentences merge best: a text is saved once nobody has typed for this long, */
const TYPING_PAUSE_MS = 700;
/** or at the latest after this long. */
const MAX_SAVE_DELAY_MS = 4000;
/** Poll interval while somebody writes. */
const ACTIVE_POLL_MS = 1500;
/** Poll interval while the page is only open. */
const IDLE_POLL_MS = 5000;
/** Longest pause between retries. When the connection is back, the next one starts at once. */
const MAX_SYNC_BACKOFF_MS = 6000;
/** A save may be in flight this long, and then overwrite newer text with its older one. */
const MAX_SAVE_IN_FLIGHT_MS = 8000;
const MAX_SERVER_TEXTS = 20;
/**
 * After so many saves without a new change the server's text wins: somebody keeps deleting the words, or it reformats
 * them.
 */
const MAX_RESAVES = 6;
const MAX_NAMED_SAVES = 12;

/** `saves` names the latest saves that the text contains, if its format has room for them. */
export type TextResponse<Text> = (ApiResponse<Text> & { saves?: string[] }) | undefined;

/** The server reads and writes a text only as a whole, and doesn't know who has written what. */
type Server = {
  read: () => Promise<TextResponse<Content>>;
  /** `isRetry` after an attempt that failed */
  write: (text: Content, isRetry: boolean, saves: string[]) => Promise<ApiResponse<unknown>>;
  /** For a form, which is sent when it closes, even if the server already has it: the user sees a toast. */
  savesOnce?: boolean;
  /** Calls back when the server can be reached again; returns the unsubscribe function. */
  onReconnect: (handler: () => void) => () => void;
  /** True once the text was discarded, or its user has signed out: nothing more may be sent. */
  isCancelled: () => boolean;
  /** The state or the text has changed: time to render and to persist it. */
  onChange: () => void;
  /** Everything is saved for good, and the page is closed. */
  onFinished: () => void;
};

/**
 * A version of the text. Once it was sent, as the save of this name, others may have based their changes on it.
 * `standsSince` is when a poll first found it on the server. While an input method `isComposing` its last word, it isn't
 * sent.
 */
export type Step = { text: Content; isSent: boolean; standsSince?: number; save?: string; isComposing?: boolean };

/** A text that is being edited here, and perhaps by others at the same time. */
export type TextSync = {
  server: Server;
  /** The versions of the last seconds, which differ only by what was written here. The last one is the current text. */
  steps: Step[];
  /** texts that the server is known to have had, the latest last */
  serverTexts: Content[];
  state: 'ok' | 'retrying' | 'refused';
  refusal?: RefusedResponse;
  /** when the first change was made that is not saved yet */
  unsavedSince: number;
  /** when the text changed last, here or on the server */
  changedAt: number;
  /** when the page asked for the text last */
  polledAt: number;
  savesSinceChange: number;
  /** the names of the latest saves that the text here contains */
  saves: string[];
  /** since when the server lacks the last one of them, which came from somebody else */
  overwrittenAt?: number;
  isPolling: boolean;
  /** called after the next sync */
  syncWaiters: (() => void)[];
  /** Ends the current pause, at once or after a new delay. */
  endPause?: (delay?: number) => void;
  skipsNextPause?: boolean;
};

export const createTextSync = (server: Server, steps: Step[]): TextSync => ({
  server,
  steps,
  serverTexts: steps.flatMap(({ text, isSent }) => (isSent ? [text] : [])),
  state: 'ok',
  unsavedSince: 0,
  changedAt: 0,
  polledAt: 0,
  savesSinceChange: 0,
  saves: [],
  isPolling: false,
  syncWaiters: [],
});

export const latestText = ({ steps }: TextSync) => steps.at(-1)?.text as Content;
export const isUnsaved = (sync: TextSync) => !isEqual(latestText(sync), sync.serverTexts.at(-1));

/** Absolute, since the clock may be set back: then it was long ago. */
const timeSince = (time: number) => Math.abs(Date.now() - time);

/** Whether somebody is writing, here or elsewhere, or a save may still be in flight. */
const isActive = (sync: TextSync) =>
  isUnsaved(sync) || sync.steps.length > 1 || timeSince(sync.changedAt) < MAX_SAVE_IN_FLIGHT_MS;

export function setText(sync: TextSync, text: Content, isComposing = false) {
  const { steps } = sync;
  if (isEqual(text, latestText(sync)) && !steps.at(-1)?.isComposing) return;
  const changedAt = Date.now();
  if (steps.at(-1)?.isSent !== false) sync.unsavedSince = changedAt;
  // The text without the word that is being composed may still be sent.
  const isReplaced = (step?: Step) => step?.isSent === false && (!isComposing || step.isComposing);
  while (isReplaced(steps.at(-1))) steps.pop();
  steps.push({ text, isSent: false, isComposing });
  Object.assign(sync, { changedAt, savesSinceChange: 0 });
}

/** The last word may be sent as it is. */
export const finishWord = (sync: TextSync) => setText(sync, latestText(sync));

/** Applies an edit that was made on the text `before`. If both are equal, the page only polls for others' changes. */
export function applyEdit(sync: TextSync, next: Content, before?: Content, isComposing = false) {
  sync.polledAt = Date.now();
  if (isEqual(next, before)) {
    if (!isComposing) finishWord(sync);
    if (sync.state !== 'refused') startPolling(sync);
    return;
  }
  const { state } = sync;
  const isFirst = !isActive(sync);
  const versions = sync.steps.map(({ text }) => text);
  setText(sync, before === undefined ? next : mergeLocal(versions, before, next), isComposing);
  if (isFirst && state === 'ok') sync.endPause?.(FIRST_SAVE_DELAY_MS);
  startPolling(sync, FIRST_SAVE_DELAY_MS);
}

/**
 * Rebases the versions written here onto the server's text. `isReverted`: the server has gone back to an earlier text.
 */
export function rebaseSteps(steps: Step[], serverText: Content, saves: string[] = [], isReverted = false): Step[] {
  const now = Date.now();
  const sent = steps.flatMap(({ text, isSent }) => (isSent ? [text] : []));
  if (!sent.length) return [{ text: serverText, isSent: true, standsSince: now }, ...steps];
  // What has been on the server for longer than a poll interval was read by the others.
  const stoodFor = (time: number) => steps.findLastIndex(({ standsSince = now + 1 }) => standsSince <= now - time);
  const stood = stoodFor(0);
  // Nobody saves an unchanged text: somebody has read the words that were there, and deleted them.
  const guess = () => (isReverted && stood >= 0 ? stood : findBase(sent, serverText, stood, stoodFor(IDLE_POLL_MS)));
  // A text that names one of the saves was made from it.
  const known = steps.findLastIndex(({ save }) => save && saves.includes(save));
  const base = known < 0 ? guess() : known;
  const versions = steps.map(({ text }) => text);
  return mergeRemote(versions, base, serverText).map((text, index) => ({
    ...steps[index],
    text,
    isSent: index < sent.length,
    standsSince: index <= base ? Math.min(steps[index]?.standsSince ?? now, now) : undefined,
  }));
}

function rememberServerText(sync: TextSync, text: Content) {
  if (!isEqual(text, sync.serverTexts.at(-1))) sync.serverTexts = [...sync.serverTexts, text].slice(-MAX_SERVER_TEXTS);
}

function mergeServerText(sync: TextSync, serverText: Content, saves: string[]) {
  const { serverTexts } = sync;
  const before = latestText(sync);
  const isReverted =
    serverTexts.some((text) => isEqual(text, serverText)) &&
    isSingleDeletion(serverTexts.at(-1) as Content, serverText);
  sync.steps =
    sync.savesSinceChange > MAX_RESAVES
      ? [{ text: serverText, isSent: true }]
      : rebaseSteps(sync.steps, serverText, saves, isReverted);
  rememberServerText(sync, serverText);
  const now = Date.now();
  if (!isEqual(before, latestText(sync))) sync.changedAt = now;
  // Nobody can still be editing a version that was replaced so long ago.
  const last = sync.steps.findLastIndex(({ standsSince = now }) => standsSince < now - MAX_SAVE_IN_FLIGHT_MS);
  if (last > 0) sync.steps.splice(0, last);
}

/** A server that is down may still answer, with an error message of its own. */
const OUTAGE_CODES = [0, 502, 503, 504];
function stateAfter(sync: TextSync, answer: ApiResponse<unknown>) {
  if (answer?.success) return 'ok';
  if (!answer || OUTAGE_CODES.includes(answer.code)) return 'retrying';
  sync.refusal = answer;
  return 'refused';
}

const isDebouncing = ({ unsavedSince, changedAt }: TextSync) =>
  timeSince(unsavedSince) < (timeSince(changedAt) < TYPING_PAUSE_MS ? MAX_SAVE_DELAY_MS : FIRST_SAVE_DELAY_MS);

/**
 * Whether somebody has written over a save that they had not read. Its author is about to merge the two: until then, its
 * words would seem to be deleted, and later new.
 */
function isOverwritten(sync: TextSync, saves: string[]) {
  const last = sync.saves.at(-1);
  const isOwn = sync.steps.some(({ save }) => save === last);
  if (!last || !saves.length || saves.includes(last) || isOwn) sync.overwrittenAt = undefined;
  else sync.overwrittenAt ??= Date.now();
  return timeSince(sync.overwrittenAt ?? 0) < MAX_SAVE_IN_FLIGHT_MS;
}

/** Merges the server's text, and saves the result if the server lacks something of it. */
async function syncOnce(sync: TextSync): Promise<TextSync['state']> {
  const { server, state } = sync;
  const found = await server.read();
  if (server.isCancelled() || !found?.success) return stateAfter(sync, found);
  const { data, saves = [] } = found;
  if (isOverwritten(sync, saves)) return 'ok';
  mergeServerText(sync, data, saves);
  sync.saves = saves;
  const step = sync.steps.findLast(({ isComposing }) => !isComposing) as Step;
  const isSaved = isEqual(step.text, data) && !server.savesOnce;
  if (!isSaved && isDebouncing(sync)) return 'ok';
  step.isSent = true;
  if (isSaved) return 'ok';
  step.save ??= Math.random().toString(36).slice(2, 10);
  const named = [...saves.filter((save) => save !== step.save), step.save].slice(-MAX_NAMED_SAVES);
  // Persist `isSent` before sending: the app may be closed before the answer comes.
  server.onChange();
  sync.saves = named;
  const answer = await server.write(step.text, state === 'retrying', named);
  if (answer?.success) {
    rememberServerText(sync, step.text);
    sync.savesSinceChange++;
  }
  return stateAfter(sync, answer);
}

const pause = (sync: TextSync, time: number) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      unsubscribe?.();
      sync.endPause = undefined;
      resolve();
    };
    let timer = setTimeout(end, time);
    const unsubscribe = sync.state === 'retrying' ? sync.server.onReconnect(end) : undefined;
    sync.endPause = (delay = 0) => {
      clearTimeout(timer);
      if (delay) timer = setTimeout(end, delay);
      else end();
    };
  });

/** The time until the next sync, or nothing if polling ends here. */
function nextPause(sync: TextSync, failures: number) {
  if (sync.state === 'refused') return;
  if (sync.state === 'retrying') return Math.min(ACTIVE_POLL_MS * 2 ** failures, MAX_SYNC_BACKOFF_MS);
  if (sync.server.savesOnce) return;
  // Random, because two devices that always save at the same moment would never read each other's text.
  if (isActive(sync)) return ACTIVE_POLL_MS * (0.7 + 0.6 * Math.random());
  return timeSince(sync.polledAt) < IDLE_POLL_MS ? IDLE_POLL_MS : undefined;
}

async function poll(sync: TextSync, delay: number) {
  const { server, syncWaiters } = sync;
  if (delay) await pause(sync, delay);
  for (let failures = 0; !server.isCancelled(); ) {
    sync.state = await syncOnce(sync).catch((error): 'retrying' => {
      console.error('text', error);
      return 'retrying';
    });
    if (server.isCancelled()) return;
    failures = sync.state === 'retrying' ? failures + 1 : 0;
    for (const resolve of syncWaiters.splice(0)) resolve();
    const time = nextPause(sync, failures);
    if (!time && sync.state === 'ok') server.onFinished();
    server.onChange();
    if (!time) break;
    if (!sync.skipsNextPause) await pause(sync, time);
    sync.skipsNextPause = false;
  }
  sync.isPolling = false;
}

/** Syncs the text again and again, as long as somebody writes or its page is open. */
export function startPolling(sync: TextSync, delay = 0) {
  if (sync.isPolling) return;
  sync.isPolling = true;
  void poll(sync, delay);
}

/** Skips the pause before the next sync, and the debounce of the save. */
export function syncNow(sync: TextSync) {
  sync.unsavedSince = 0;
  if (!sync.isPolling) startPolling(sync);
  else if (sync.endPause) sync.endPause();
  else sync.skipsNextPause = true;
}

/** Syncs now, and resolves when that is done. */
export const nextSync = (sync: TextSync) =>
  new Promise<void>((resolve) => {
    sync.syncWaiters.push(resolve);
    syncNow(sync);
  });
