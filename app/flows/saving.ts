import { type Patch, patched, patchTo } from '#/domain/difference';
import type { Content } from '#/domain/merging';
import type { WrittenText } from '#/domain/pageCalls';
import { anything, list, type Read, record, text } from '#/domain/read';
import { onStale } from '#/net/connectivity';
import { inBackground } from '#/net/request';
import { wait } from '#/platform/wait';
import { whenWindowCloses, windowId } from '#/platform/windows';
import { getRouter } from '#/session/navigation';
import { keptDraft, keptDrafts } from '#/session/records';
import { session } from '#/session/session';
import { idOf, type TextPlace, textAt } from './texts';
import {
  beginWriting,
  change,
  follow,
  hurry,
  isUnsent,
  newest,
  nextLook,
  type Step,
  takenIn,
  type Writing,
  write,
} from './writing';

/** A text on the user's desk, and the screen where it was written last. */
type Sheet = Writing & {
  place: TextPlace;
  screen?: string;
  /** the version that the device keeps as a whole */
  base: string;
};
type Desk = { sheets: Map<string, Sheet>; isReady: Promise<void>; keep: () => void };

const listeners = new Set<() => void>();
const tell = () => {
  for (const listener of listeners) listener();
};

/** What the device keeps of a text until no save of others' can take anything from it any more. */
type Draft = { place: TextPlace; steps: Step[] };
/** Of each version only what differs from the `base`. Earlier versions of the app have kept them as they were. */
type KeptStep = Omit<Step, 'text'> & { text?: Content; patch?: Patch };
const Drafts = record({ texts: list(record({ place: anything, steps: list(anything) }, { base: text })) }, {});
type KeptDraft = Read<typeof Drafts>['texts'][number];

/** With more new letters than this, another base makes the draft smaller. */
const MOST_LETTERS = 1000;

function draftOf(sheet: Sheet): KeptDraft[] {
  const { place, steps } = sheet;
  if (!isUnsent(sheet) && steps.length < 2) return [];
  const last = newest(sheet);
  if (typeof last === 'string' && patchTo(last, sheet.base).words.length > MOST_LETTERS) sheet.base = last;
  const keepStep = ({ text, ...step }: Step): KeptStep =>
    typeof text === 'string' ? { ...step, patch: patchTo(text, sheet.base) } : { ...step, text };
  return [{ place, steps: steps.map(keepStep), base: sheet.base }];
}

function readDraft({ place, steps, base }: KeptDraft): Draft[] {
  const kept = steps as KeptStep[];
  if (base === undefined && kept.some(({ patch }) => patch)) return [];
  const readStep = ({ patch, ...step }: KeptStep) => (patch ? { ...step, text: patched(base ?? '', patch) } : step);
  return [{ place, steps: kept.map(readStep) } as Draft];
}

/** Goes on with what was left by an earlier run of the app, or by another window. */
function addLeft(desk: Desk, { place, steps }: Draft) {
  const begun = desk.sheets.get(idOf(place));
  const sheet = begun ?? sheetOf(desk, place, steps);
  // Somebody writes there already, and gets what is missing.
  if (begun) change(sheet, takenIn(steps, newest(sheet)).at(-1)?.text as Content);
  else sheet.state = 'late';
  follow(sheet);
}

/** The record of each window has its id behind this. */
const DRAFTS = 'texts';

/** Everything that the user has written here, and what windows have left that are closed. */
function openDesk(): Desk {
  const sheets = new Map<string, Sheet>();
  const draft = keptDraft(DRAFTS + windowId, Drafts);
  let isOld = false;
  let keeping: Promise<void> | undefined;
  /** Sealing long texts takes a while: what is written meanwhile goes together, and the user gets their turn. */
  const keepAll = async () => {
    await desk.isReady;
    while (isOld) {
      isOld = false;
      const begun = Date.now();
      const texts = [...sheets.values()].flatMap(draftOf);
      await (texts.length ? draft.write({ texts }) : draft.remove()).catch((error) => console.error('draft', error));
      await wait(Date.now() - begun);
    }
    keeping = undefined;
  };
  const keep = () => {
    isOld = true;
    keeping ??= keepAll();
    return keeping;
  };
  const takeOver = async () => {
    const left = await keptDrafts(DRAFTS, Drafts);
    const taking = left.map(({ name, read, remove }) => {
      const [, owner = ''] = name.split(DRAFTS);
      return whenWindowCloses(owner, async () => {
        const kept = await read();
        if (!kept || session.desk !== desk) return;
        for (const text of kept.texts.flatMap(readDraft)) addLeft(desk, text);
        if (owner !== windowId) void keep().then(remove);
      });
    });
    await Promise.all(taking);
  };
  const desk: Desk = {
    sheets,
    isReady: Promise.resolve().then(takeOver),
    keep: () => void keep(),
  };
  return desk;
}

/** The desk of the signed-in user. Opening it sends what is still on it. */
export function theDesk() {
  session.desk ??= openDesk();
  return session.desk as Desk;
}

function sheetOf(desk: Desk, place: TextPlace, steps: Step[]): Sheet {
  const id = idOf(place);
  const begun = desk.sheets.get(id);
  if (begun) return begun;
  const { read, write, isTold } = textAt(place);
  const school = {
    isTold,
    // The page itself says when the school should have had a text by now.
    read: () => inBackground(read),
    write: (text: Content, again: boolean) => inBackground(() => write(text, again)),
    onBack: onStale,
    isLeft: () => session.desk !== desk || desk.sheets.get(id) !== sheet,
    onChange() {
      desk.keep();
      tell();
    },
    onEnd: () => void desk.sheets.delete(id),
  };
  const sheet: Sheet = { ...beginWriting(school, steps), place, base: '' };
  desk.sheets.set(id, sheet);
  return sheet;
}

/** Keeps what belongs together and is sent later, such as a form that is being filled in. */
export function holdText(place: TextPlace, next: Content) {
  change(sheetOf(theDesk(), place, []), next);
  theDesk().keep();
}
/** For what has reached the school by another way, or never will. */
export function dropText(place: TextPlace) {
  theDesk().sheets.delete(idOf(place));
  theDesk().keep();
}

/**
 * Takes what somebody has written, to store it together with what others write. The answer is the text that comes of it.
 * `before` is what they had when they wrote it; whoever has written nothing new only wants to know what others have.
 */
export async function writeText<Text extends Content>(place: TextPlace, next: Text, before?: Text): Promise<Text> {
  const desk = theDesk();
  const sheet = sheetOf(desk, place, before === undefined ? [] : [{ text: before, isSent: true }]);
  const known = newest(sheet);
  write(sheet, next, before);
  if (newest(sheet) !== known) {
    sheet.screen = getRouter().key;
    sheet.school.onChange();
  }
  return newest(sheet) as Text;
}

/** The same for a page: see `WrittenText`. */
export const writeOnPage = async (place: TextPlace, { content, before }: WrittenText) =>
  patchTo(await writeText(place, content, before && patched(content, before)), content);

/** Who reads a text again waits here first, or would go on from an old version. */
export async function saved(id: string) {
  const desk = theDesk();
  await desk.isReady;
  const sheet = desk.sheets.get(id);
  if (!sheet || !isUnsent(sheet)) return;
  await nextLook(sheet);
  if (sheet.state === 'calm') await saved(id);
}

/** A text for somebody who may go on writing it: with what the school still lacks of what was written here. */
export async function openText<Text extends Content>(place: TextPlace): Promise<Text | undefined> {
  const desk = theDesk();
  await desk.isReady;
  const sheet = desk.sheets.get(idOf(place));
  if (!sheet) {
    const answer = await textAt(place).read();
    return answer?.success ? (answer.data as Text) : undefined;
  }
  await nextLook(sheet);
  if (sheet.state === 'refused') return;
  // The school may not have answered: what the device has goes on.
  sheet.screen = getRouter().key;
  tell();
  return newest(sheet) as Text;
}

/** Nobody has a desk before they have written something. */
const unsent = () => [...((session.desk as Desk | null)?.sheets.values() ?? [])].filter(isUnsent);
const writtenOn = (screen: string) => unsent().filter((sheet) => sheet.screen === screen);

/** A text that the school doesn't have yet. */
export const unsentText = (id: string) =>
  unsent().flatMap((sheet) => (idOf(sheet.place) === id ? [newest(sheet)] : []));

/** What the school has refused, and why. */
export const refusedTexts = () =>
  unsent().flatMap((sheet) => {
    const { place, screen, state, refusal } = sheet;
    return state === 'refused' && refusal ? [{ place, screen, refusal, text: newest(sheet) }] : [];
  });

/** Whether the school should have had a text by now that was written on this screen, or has refused it. */
export const troubleOn = (screen: string) => writtenOn(screen).find(({ state }) => state !== 'calm')?.state;
/** Calls back when that may have changed. */
export function onSaving(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
/** For a user who doesn't want to wait. */
export function saveNow(screen: string) {
  for (const sheet of writtenOn(screen)) hurry(sheet);
}
/** For a screen that closes. Whoever was told that a text is refused has left it. */
export function leaveTexts(screen: string) {
  for (const sheet of writtenOn(screen)) {
    sheet.screen = undefined;
    if (sheet.state === 'refused') dropText(sheet.place);
    else hurry(sheet);
  }
}
