import { AuthActions } from '#/actions';
import { isSame } from '#/domain/json';
import { type Content, merge } from '#/domain/merging';
import { anything, list, record } from '#/domain/read';
import { baseOf, takeIn } from '#/domain/versions';
import type { Answer } from '#/net/answer';
import { onLineBack } from '#/net/line';
import { quietly } from '#/net/request';
import { wait } from '#/platform/wait';
import { afterWindow, windowId } from '#/platform/windows';
import { getRouter } from '#/session/navigation';
import { keptDraft, keptDrafts } from '#/session/records';
import { select, session } from '#/session/session';
import { every } from './flow';
import { idOf, type TextPlace, textAt } from './texts';

/** Before the first save: the beginnings of two people's sentences can't be told apart by one letter. */
const FIRST_WORDS = 400;
/** Between two looks while somebody writes. */
const MOMENT = 1500;
/** Between two looks while the page is open. */
const GLANCE = 5000;
/** Between attempts that fail; a school that answers again is noticed at once. */
const LONGEST_PAUSE = 6000;
/** So long a save may be on its way, and then put an older text in the place of newer ones. */
const LONG_WAY = 8000;
/** So many texts are remembered that the school has had. */
const MOST_PAST = 20;

/** A version of a text. Once it was sent, others may write on it; it stands since the first look that found it. */
type Step = { text: Content; isSent: boolean; standsSince?: number };
/** A text on its way to the school and back, for as long as somebody writes or its page is open. */
type Line = {
  place: TextPlace;
  /** What was written here lately, step by step. The last one is the text as it should be. */
  steps: Step[];
  /** what the school has surely had lately, the newest last */
  past: Content[];
  state: 'calm' | 'late' | 'refused';
  /** where it was written last */
  screen?: string;
  /** when somebody wrote last, and when its page asked last */
  writtenAt: number;
  askedAt: number;
  isFollowed: boolean;
  /** wait for the next look */
  waiting: (() => void)[];
  /** ends the pause before it */
  wake?: () => void;
  isUrgent?: boolean;
};
type Desk = { lines: Map<string, Line>; isReady: Promise<void>; keep: () => void };

const newest = ({ steps }: Line) => steps.at(-1)?.text as Content;
const isUnsent = (line: Line) => !isSame(newest(line), line.past.at(-1));

const listeners = new Set<() => void>();
const tell = () => {
  for (const listener of listeners) listener();
};

/** What the device keeps of a text until no save of others' can take anything from it any more. */
type Draft = { place: TextPlace; steps: Step[] };
const Drafts = record({ texts: list(record({ place: anything, steps: list(anything) }, {})) }, {});

const draftOf = (line: Line): Draft[] =>
  isUnsent(line) || line.steps.length > 1 ? [{ place: line.place, steps: line.steps }] : [];

/** Goes on with what was left by an earlier run of the app, or by another window. */
function addLeft(desk: Desk, { place, steps }: Draft) {
  const begun = desk.lines.get(idOf(place));
  const line = begun ?? lineOf(desk, place, steps);
  // Somebody writes there already, and gets what is missing.
  if (begun) write(line, takenIn(steps, newest(line)).at(-1)?.text as Content);
  else line.state = 'late';
  follow(desk, line);
}

/** The record of each window has its id behind this. */
const DRAFTS = 'texts';

/** Everything that the user has written here, and what windows have left that are closed. */
function openDesk(): Desk {
  const lines = new Map<string, Line>();
  const draft = keptDraft(DRAFTS + windowId, Drafts);
  let isOld = false;
  let keeping: Promise<void> | undefined;
  /** Sealing long texts takes a while: what is written meanwhile goes together, and the user gets their turn. */
  const keepAll = async () => {
    await desk.isReady;
    while (isOld) {
      isOld = false;
      const begun = Date.now();
      const texts = [...lines.values()].flatMap(draftOf);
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
      return afterWindow(owner, async () => {
        const kept = await read();
        if (!kept || session.desk !== desk) return;
        for (const text of kept.texts as Draft[]) addLeft(desk, text);
        if (owner !== windowId) void keep().then(remove);
      });
    });
    await Promise.all(taking);
  };
  const desk: Desk = {
    lines,
    isReady: Promise.resolve().then(takeOver),
    keep: () => void keep(),
  };
  return desk;
}

/** The desk of the signed-in user. Opening it sends what is still on it. */
function theDesk() {
  session.desk ??= openDesk();
  return session.desk as Desk;
}

function lineOf({ lines }: Desk, place: TextPlace, steps: Step[]): Line {
  const begun = lines.get(idOf(place));
  if (begun) return begun;
  const line: Line = {
    place,
    steps,
    past: steps.flatMap(({ text, isSent }) => (isSent ? [text] : [])),
    state: 'calm',
    writtenAt: 0,
    askedAt: 0,
    isFollowed: false,
    waiting: [],
  };
  lines.set(idOf(place), line);
  return line;
}

/** The text has changed here. */
function write(line: Line, text: Content) {
  if (isSame(text, newest(line))) return;
  if (line.steps.at(-1)?.isSent === false) line.steps.pop();
  line.steps.push({ text, isSent: false });
  line.writtenAt = Date.now();
}

/** The school has this text now. */
function remember(line: Line, text: Content) {
  if (!isSame(text, line.past.at(-1))) line.past = [...line.past, text].slice(-MOST_PAST);
}

/** What was written here lately, on top of what the school has. `isBack` says that it had the same before. */
function takenIn(steps: Step[], found: Content, isBack = false): Step[] {
  const now = Date.now();
  const sent = steps.filter(({ isSent }) => isSent);
  if (!sent.length) return [{ text: found, isSent: true, standsSince: now }, ...steps];
  // Nobody stores a text unchanged: somebody has seen the newest words, and taken them out.
  const at = isBack ? sent.length - 1 : baseOf(sent.map(({ text }) => text), found);
  const texts = takeIn(steps.map(({ text }) => text), sent[at]?.text ?? found, found);
  return steps.map((step, index) => ({
    text: texts[index] ?? step.text,
    isSent: step.isSent,
    standsSince: index <= at ? (step.standsSince ?? now) : undefined,
  }));
}

/** Takes in what the school has. */
function read(line: Line, found: Content) {
  const before = newest(line);
  const isBack = !isSame(found, line.past.at(-1)) && line.past.some((text) => isSame(text, found));
  line.steps = takenIn(line.steps, found, isBack);
  remember(line, found);
  const now = Date.now();
  if (!isSame(before, newest(line))) line.writtenAt = now;
  // Nobody is still at work on what had given way so long ago.
  const last = line.steps.findLastIndex(({ standsSince = now }) => standsSince < now - LONG_WAY);
  if (last > 0) line.steps.splice(0, last);
}

/** An outage may answer, too, with words of its own. */
const OUTAGE = [0, 502, 503, 504];
const isRefused = (answer: Answer<unknown>) => answer?.success === false && !OUTAGE.includes(answer.code);
const stateAfter = (answer: Answer<unknown>) => (answer?.success ? 'calm' : isRefused(answer) ? 'refused' : 'late');

/** Whoever signs in next doesn't send what this user has written. */
const isGone = (desk: Desk, line: Line) => session.desk !== desk || desk.lines.get(idOf(line.place)) !== line;

/** Looks at what is stored by now, and stores what that lacks. */
async function look(desk: Desk, line: Line): Promise<Line['state']> {
  const { read: ask, write: store, isTold } = textAt(line.place);
  const found = await quietly(ask);
  if (isGone(desk, line) || !found?.success) return stateAfter(found);
  read(line, found.data);
  const step = line.steps.at(-1) as Step;
  if (isSame(step.text, found.data) && (step.isSent || !isTold)) {
    step.isSent = true;
    return 'calm';
  }
  step.isSent = true;
  const send = () => store(step.text, line.state === 'late');
  const answer = await (line.state === 'late' ? quietly(send) : send());
  if (answer?.success) remember(line, step.text);
  return stateAfter(answer);
}

const rest = (line: Line, pause: number) =>
  new Promise<void>((resolve) => {
    line.wake = () => {
      clearTimeout(timer);
      forget?.();
      line.wake = undefined;
      resolve();
    };
    const timer = setTimeout(line.wake, pause);
    const forget = line.state === 'late' ? onLineBack(line.wake) : undefined;
  });

/** How long until the next look; nothing when there is none to come. */
function pauseAfter(line: Line, failures: number) {
  const now = Date.now();
  if (line.state === 'refused') return;
  if (line.state === 'late') return Math.min(MOMENT * 2 ** failures, LONGEST_PAUSE);
  // Two who always save at the same instant would never read each other.
  if (isUnsent(line) || line.steps.length > 1 || now - line.writtenAt < LONG_WAY) return MOMENT * (0.7 + 0.6 * Math.random());
  return now - line.askedAt < GLANCE ? GLANCE : undefined;
}

/** Goes on looking until nothing written here can get lost any more, and nobody looks on. */
async function followUp(desk: Desk, line: Line, delay: number) {
  if (delay) await rest(line, delay);
  for (let failures = 0; !isGone(desk, line); ) {
    line.state = await look(desk, line);
    if (isGone(desk, line)) return;
    failures = line.state === 'late' ? failures + 1 : 0;
    for (const goOn of line.waiting.splice(0)) goOn();
    const pause = pauseAfter(line, failures);
    if (!pause && line.state === 'calm') desk.lines.delete(idOf(line.place));
    desk.keep();
    tell();
    if (!pause) break;
    if (!line.isUrgent) await rest(line, pause);
    line.isUrgent = false;
  }
  line.isFollowed = false;
}

function follow(desk: Desk, line: Line, delay = 0) {
  if (line.isFollowed) return;
  line.isFollowed = true;
  void followUp(desk, line, delay);
}

/** The next look comes at once. */
function hurry(desk: Desk, line: Line) {
  if (!line.isFollowed) follow(desk, line);
  else if (line.wake) line.wake();
  else line.isUrgent = true;
}

/** Keeps what belongs together and is sent later, such as a form that is being filled in. */
export function holdText(place: TextPlace, next: Content) {
  write(lineOf(theDesk(), place, []), next);
  theDesk().keep();
}
/** For what has reached the school by another way. */
export function dropText(place: TextPlace) {
  theDesk().lines.delete(idOf(place));
  theDesk().keep();
}

/**
 * Takes what somebody has written, to store it together with what others write. The answer is the text that comes of it.
 * `before` is what they had when they wrote it; whoever has written nothing new only wants to know what others have.
 */
export function writeText<Text extends Content>(place: TextPlace, next: Text, before?: Text): Text {
  const desk = theDesk();
  const line = lineOf(desk, place, before === undefined ? [] : [{ text: before, isSent: true }]);
  line.askedAt = Date.now();
  if (!isSame(next, before)) {
    const { steps } = line;
    write(line, steps.length && before !== undefined ? merge(before, next, newest(line), steps[0]?.text) : next);
    line.screen = getRouter().key;
    desk.keep();
    tell();
    follow(desk, line, typeof next === 'string' ? FIRST_WORDS : 0);
  } else if (line.state !== 'refused') follow(desk, line);
  return newest(line) as Text;
}

const nextLook = (desk: Desk, line: Line) =>
  new Promise<void>((resolve) => {
    line.waiting.push(resolve);
    hurry(desk, line);
  });

/** Who reads a text again waits here first, or would go on from an old version. */
export async function saved(id: string) {
  const desk = theDesk();
  await desk.isReady;
  const line = desk.lines.get(id);
  if (!line || !isUnsent(line)) return;
  await nextLook(desk, line);
  if (line.state === 'calm') await saved(id);
}

/** A text for somebody who may go on writing it: with what the school still lacks of what was written here. */
export async function openText<Text extends Content>(place: TextPlace): Promise<Text | undefined> {
  const desk = theDesk();
  await desk.isReady;
  const line = desk.lines.get(idOf(place));
  if (!line) {
    const answer = await textAt(place).read();
    return answer?.success ? (answer.data as Text) : undefined;
  }
  await nextLook(desk, line);
  if (line.state === 'refused') return;
  // The school may not have answered: what the device has goes on.
  line.screen = getRouter().key;
  tell();
  return newest(line) as Text;
}

/** Nobody has a desk before they have written something. */
const unsent = () => [...((session.desk as Desk | null)?.lines.values() ?? [])].filter(isUnsent);
const writtenOn = (screen: string) => unsent().filter((line) => line.screen === screen);

/** A text that the school doesn't have yet. */
export const unsentText = (id: string) => {
  const line = unsent().find(({ place }) => idOf(place) === id);
  return line && newest(line);
};

/** Whether the school should have had a text by now that was written on this screen. */
export const hasLate = (screen: string) =>
  writtenOn(screen).some(({ state }) => state === 'late' || state === 'refused');
/** Calls back when that may have changed. */
export function onSaving(listener: () => void) {
  listeners.add(listener);
  return () => void listeners.delete(listener);
}
/** For a screen that closes, and for a user who doesn't want to wait. */
export function saveNow(screen: string) {
  for (const line of writtenOn(screen)) hurry(theDesk(), line);
}

/** What an earlier run of the app has left is sent as soon as its writer is back. */
export const savingFlows = () => [
  every(AuthActions.setUser, () => {
    if (session.isLogin && select(({ auth }) => auth.user.id)) theDesk();
    return undefined;
  }),
];
