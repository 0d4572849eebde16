import { applyPatch, createPatch, type Patch } from '#/domain/diff';
import type { Content } from '#/domain/merging';
import type { WrittenText } from '#/domain/pageCalls';
import { anything, flag, list, type Read, record, text } from '#/domain/read';
import { onStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { onBackground } from '#/platform/appState';
import { wait } from '#/platform/wait';
import { whenWindowCloses, windowId } from '#/platform/windows';
import { getRouter } from '#/session/navigation';
import { storedDraft, storedDrafts } from '#/session/records';
import { session } from '#/session/session';
import {
  applyEdit,
  createTextSync,
  finishWord,
  isUnsaved,
  latestText,
  nextSync,
  rebaseSteps,
  type Step,
  setText,
  startPolling,
  syncNow,
  type TextSync,
} from './textSync';
import { idOf, type TextPlace, textAt } from './texts';

/** A text that the user is editing or has just edited, and the screen where they edited it last. */
type Draft = TextSync & {
  place: TextPlace;
  screen?: string;
  /** the version that is stored in full; the others are stored as patches on it */
  base: string;
};
type DraftStore = { drafts: Map<string, Draft>; ready: Promise<void>; persist: () => void };

const listeners = new Set<() => void>();
const notifyListeners = () => {
  for (const listener of listeners)
    try {
      listener();
    } catch (error) {
      // The text must be saved all the same.
      console.error('listener', error);
    }
};

/** A draft as it is read from the device. A refused form `waits`: it is sent when it opens again. */
type RestoredDraft = { place: TextPlace; steps: Step[]; waits?: boolean };
/**
 * A text is stored as a patch on `base`; question sets and forms are stored whole, as texts were by earlier versions of
 * the app.
 */
type StoredStep = Omit<Step, 'text'> & { text?: Content; patch?: Patch };
const StoredDraft = record({ place: anything, steps: list(anything) }, { base: text, waits: flag });
type StoredDraft = Read<typeof StoredDraft>;
const StoredDrafts = record({ texts: list(StoredDraft) }, {});

/** If the latest text has more new letters than this, it becomes the new `base`. */
const MAX_PATCH_LENGTH = 1000;

/** An empty list once no late save of somebody else can overwrite the text any more. */
function serializeDraft(draft: Draft): StoredDraft[] {
  const { place, steps } = draft;
  if (!isUnsaved(draft) && steps.length < 2) return [];
  const latest = latestText(draft);
  if (typeof latest === 'string' && createPatch(latest, draft.base).words.length > MAX_PATCH_LENGTH)
    draft.base = latest;
  const serializeStep = ({ text, ...step }: Step): StoredStep =>
    typeof text === 'string' ? { ...step, patch: createPatch(text, draft.base) } : { ...step, text };
  const waits = place.kind === 'form' && draft.state === 'refused';
  return [{ place, steps: steps.map(serializeStep), base: draft.base, waits }];
}

function deserializeDraft({ steps, base, ...draft }: StoredDraft): RestoredDraft[] {
  const stored = steps as StoredStep[];
  if (base === undefined && stored.some(({ patch }) => patch)) return [];
  const readStep = ({ patch, ...step }: StoredStep) =>
    patch ? { ...step, text: applyPatch(base ?? '', patch) } : step;
  return [{ ...draft, steps: stored.map(readStep) } as RestoredDraft];
}

/** Continues a draft of an earlier run of the app, or of a closed window. */
function restoreDraft(store: DraftStore, { place, steps, waits }: RestoredDraft) {
  const existing = store.drafts.get(idOf(place));
  const draft = existing ?? getOrCreateDraft(store, place, steps);
  // The user is already editing this text: merge what it lacks.
  if (existing) setText(draft, rebaseSteps(steps, latestText(draft)).at(-1)?.text as Content);
  else draft.state = waits ? 'refused' : 'retrying';
  finishWord(draft);
  if (!waits) startPolling(draft);
}

/** Each window stores its drafts under this name, followed by its id. */
const DRAFT_NAME = 'texts';

/** Holds the texts edited in this window, and takes over the drafts of closed windows. */
function openDraftStore(): DraftStore {
  const drafts = new Map<string, Draft>();
  const ownDrafts = storedDraft(DRAFT_NAME + windowId, StoredDrafts);
  let isDirty = false;
  let persisting: Promise<void> | undefined;
  /** Encrypting long texts takes a while. So changes are batched, and pauses leave the app time to respond. */
  const persistAll = async () => {
    await store.ready;
    while (isDirty) {
      isDirty = false;
      const startedAt = Date.now();
      const texts = [...drafts.values()].flatMap(serializeDraft);
      await (texts.length ? ownDrafts.write({ texts }) : ownDrafts.remove()).catch((error) =>
        console.error('draft', error),
      );
      await wait(Date.now() - startedAt);
    }
    persisting = undefined;
  };
  const persist = () => {
    isDirty = true;
    persisting ??= persistAll();
    return persisting;
  };
  const restoreDrafts = async () => {
    const records = await storedDrafts(DRAFT_NAME, StoredDrafts);
    const restoring = records.map(({ name, read, remove }) => {
      const [, owner = ''] = name.split(DRAFT_NAME);
      return whenWindowCloses(owner, async () => {
        const stored = await read();
        if (!stored || session.drafts !== store) return;
        for (const draft of stored.texts.flatMap(deserializeDraft)) restoreDraft(store, draft);
        if (owner !== windowId) void persist().then(remove);
      });
    });
    await Promise.all(restoring);
  };
  const store: DraftStore = {
    drafts,
    ready: Promise.resolve().then(restoreDrafts),
    persist: () => void persist(),
  };
  return store;
}

/** The drafts of the signed-in user. The first call also sends those that an earlier run of the app could not save. */
export function draftStore() {
  session.drafts ??= openDraftStore();
  return session.drafts as DraftStore;
}

function getOrCreateDraft(store: DraftStore, place: TextPlace, steps: Step[]): Draft {
  const id = idOf(place);
  const existing = store.drafts.get(id);
  if (existing) return existing;
  const { read, write, savesOnce } = textAt(place);
  const server = {
    savesOnce,
    // In the background, because the page itself shows when a text could not be saved.
    read: () => inBackground(read),
    write: (...save: Parameters<typeof write>) => inBackground(() => write(...save)),
    onReconnect: onStale,
    isCancelled: () => !session.isLogin || session.drafts !== store || store.drafts.get(id) !== draft,
    onChange() {
      store.persist();
      notifyListeners();
    },
    onFinished: () => void store.drafts.delete(id),
  };
  const draft: Draft = { ...createTextSync(server, steps), place, base: '' };
  store.drafts.set(id, draft);
  return draft;
}

/** Stores a text that was made from `before` on the device only, such as a form that is still being filled in. */
export function saveDraft(place: TextPlace, next: Content, before: Content) {
  const draft = getOrCreateDraft(draftStore(), place, [{ text: before, isSent: true }]);
  setText(draft, next);
  draftStore().persist();
  return draft;
}
/** The same for a form that has closed: sends it, too. */
export const sendDraft = (...written: Parameters<typeof saveDraft>) => syncNow(saveDraft(...written));
/** For a text that was sent in another way, or will never be sent. */
export function discardDraft(place: TextPlace) {
  draftStore().drafts.delete(idOf(place));
  draftStore().persist();
}

/**
 * Saves a text together with others' changes, and returns the merged text as far as it is known. `before` is the text
 * that was edited; if it equals `next`, this only polls for others' changes. While `isComposing`, the last word is only
 * stored on the device.
 */
export async function writeText<Text extends Content>(
  place: TextPlace,
  next: Text,
  before?: Text,
  isComposing = false,
): Promise<Text> {
  const store = draftStore();
  const draft = getOrCreateDraft(store, place, before === undefined ? [] : [{ text: before, isSent: true }]);
  const previous = latestText(draft);
  applyEdit(draft, next, before, isComposing);
  if (latestText(draft) !== previous) {
    draft.screen = getRouter().key;
    draft.server.onChange();
  }
  return latestText(draft) as Text;
}

/** `writeText` for web pages, which exchange patches: see `WrittenText`. */
export const writeOnPage = async (place: TextPlace, { content, before, isComposing }: WrittenText) =>
  createPatch(await writeText(place, content, before && applyPatch(content, before), isComposing), content);

/** Resolves when the server has the latest text, or can't be reached. Wait for it before loading the text again. */
export async function waitUntilSaved(id: string) {
  const store = draftStore();
  await store.ready;
  const draft = store.drafts.get(id);
  if (!draft || (draft.state === 'ok' && !isUnsaved(draft))) return;
  await nextSync(draft);
  if (draft.state === 'ok') await waitUntilSaved(id);
}

/** Loads a text for editing, merged with the user's changes that are not saved yet. */
export async function openText<Text extends Content>(place: TextPlace): Promise<Text | undefined> {
  const store = draftStore();
  await store.ready;
  const draft = store.drafts.get(idOf(place));
  if (!draft) {
    const answer = await textAt(place).read();
    return answer?.success ? (answer.data as Text) : undefined;
  }
  await nextSync(draft);
  if (draft.state === 'refused') return;
  // Without an answer from the server, the user continues with the draft.
  draft.screen = getRouter().key;
  notifyListeners();
  return latestText(draft) as Text;
}

/** Doesn't open the store: without one, nothing was written yet. */
const unsavedDrafts = () => [...((session.drafts as DraftStore | null)?.drafts.values() ?? [])].filter(isUnsaved);
const unsavedDraftsOn = (screen: string) => unsavedDrafts().filter((draft) => draft.screen === screen);

/** The text with this id in a list, if the server doesn't have it yet; else an empty list. */
export const unsavedText = (id: string) =>
  unsavedDrafts().flatMap((draft) => (idOf(draft.place) === id ? [latestText(draft)] : []));

/** Texts that the server has refused, with the reason. */
export const refusedTexts = () =>
  unsavedDrafts().flatMap((draft) => {
    const { place, screen, state, refusal } = draft;
    return state === 'refused' && refusal ? [{ place, screen, refusal, text: latestText(draft) }] : [];
  });

/** `retrying` or `refused` if a text that was written on this screen could not be saved. */
export const saveProblemOn = (screen: string) => unsavedDraftsOn(screen).find(({ state }) => state !== 'ok')?.state;
/** Calls back when a text or its save state has changed; returns the unsubscribe function. */
export function onSaveStateChange(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
/** For a user who doesn't want to wait for the next retry. */
export function saveNow(screen: string) {
  for (const draft of unsavedDraftsOn(screen)) syncNow(draft);
}
/**
 * For a screen that closes: saves its texts now. Refused ones are discarded, since the user was warned before leaving.
 */
export function detachTexts(screen: string) {
  for (const draft of unsavedDraftsOn(screen)) {
    draft.screen = undefined;
    finishWord(draft);
    if (draft.state === 'refused') discardDraft(draft.place);
    else syncNow(draft);
  }
}

// Phones soon stop the timers of an app in the background: colleagues would see the last words only once it is back.
onBackground(() => {
  for (const draft of unsavedDrafts().filter(({ isPolling }) => isPolling)) {
    finishWord(draft);
    syncNow(draft);
  }
});
