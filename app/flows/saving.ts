import { AuthActions } from '#/actions';
import { isSame } from '#/domain/json';
import { type Content, hasSeen, merge } from '#/domain/merging';
import { anything, list, record } from '#/domain/read';
import { toast_info } from '#/feedback/toast';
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
/** Between two saves. Those who write at the same instant see by then whether one has stored over the other. */
const MOMENT = 1500;
/** Between attempts that fail; a school that answers again is noticed at once. */
const LONGEST_PAUSE = 6000;
const MOST_REPEATS = 6;
/** So long a save may be on its way, and then put an older text in the place of newer ones. */
const LONG_WAY = 8000;
/** After the last save: until somebody else's that was under way has come. */
const LAST_LOOK = 4000;

/** A text on its way to the school. */
type Line = {
  place: TextPlace;
  /** what its writer had when it was last brought together with what the school has */
  page?: Content;
  /** the school's text as it should be since then, and as it was before */
  stored?: Content;
  before?: Content;
  /** the former without what was written here */
  others?: Content;
  /** what the school has had lately, oldest first */
  past: { text: Content; at: number }[];
  /** which of the two it surely has had */
  sure?: Content;
  /** what the school lacks of what was written */
  next?: Content;
  /** what the page has last taken up */
  known?: Content;
  /** where it was written last */
  screen?: string;
  state: 'resting' | 'sending' | 'late' | 'refused';
  /** counts what its writer has handed over */
  turn: number;
  /** wait until the newest words are stored */
  writers: ((stored?: Content) => void)[];
  /** wait for the next attempt, whatever comes of it */
  readers: (() => void)[];
  /** ends the pause before that */
  wake?: () => void;
  isUrgent?: boolean;
};
type Desk = { lines: Map<string, Line>; isReady: Promise<void>; keep: () => void };

/** What the device keeps of a text: what the school has had, and what should come of it. */
type Draft = { place: TextPlace; sure?: Content; text: Content };
const Drafts = record({ texts: list(record({ place: anything, text: anything }, { sure: anything })) }, {});

const draftOf = ({ place, page, stored, sure, next }: Line): Draft[] => {
  if (next === undefined) return [];
  return [{ place, sure, text: page === undefined || stored === undefined ? next : merge(page, next, stored) }];
};

const listeners = new Set<() => void>();
const tell = () => {
  for (const listener of listeners) listener();
};

/** Goes on with what was left by an earlier run of the app, or by another window. */
function addLeft(desk: Desk, { place, sure, text }: Draft) {
  const begun = desk.lines.get(idOf(place));
  const line = begun ?? lineOf(desk, place, sure);
  if (!begun) {
    Object.assign(line, { page: sure, next: text, state: 'late' });
    return void send(desk, line);
  }
  // Somebody writes there already: to them it is what others have written.
  const { before = sure ?? text, stored = before } = line;
  if (hasSeen(sure ?? before, text, stored)) return;
  Object.assign(line, { before, stored: merge(sure ?? before, text, stored), next: line.next ?? line.page ?? stored });
  hurry(desk, line);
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

const lately = ({ past }: Line) => past.filter(({ at }) => Date.now() - at < LONG_WAY);
/** What the school had when somebody wrote what it has now: not always its newest text. */
function baseOf(line: Line, found: Content) {
  const past = lately(line);
  const seen = past.findLast(({ text }) => hasSeen(past[0]?.text ?? text, text, found));
  return seen?.text ?? line.before ?? found;
}

/** Brings together what the school has, what it should have had, and what was written since. */
function join(line: Line, found: Content, written = line.next) {
  const { page = found, stored = found, others = stored } = line;
  const before = baseOf(line, found);
  const mine = written ?? page;
  const onClash = () => toast_info('有人同时改了同一段，两种写法都已保留', 3);
  const hasArrived = !isSame(found, before) && hasSeen(before, stored, found);
  const theirs = hasArrived ? found : merge(before, stored, found, onClash, others);
  // Of what an earlier run has left the school may have the beginning, or all, and more from another window.
  const isLeft = line.turn === 0;
  const isNewer = isLeft && hasSeen(page, theirs, mine);
  const isOlder = isLeft && !isNewer && hasSeen(page, mine, theirs);
  const both = isNewer ? mine : isOlder ? theirs : merge(page, mine, theirs, onClash, others);
  const past = [...lately(line), { text: found, at: Date.now() }];
  Object.assign(line, { past, page: mine, before: found, sure: found });
  Object.assign(line, { stored: both, others: merge(stored, others, theirs) });
}

/** An outage may answer, too, with words of its own. */
const OUTAGE = [0, 502, 503, 504];
const isRefused = (answer: Answer<unknown>) => answer?.success === false && !OUTAGE.includes(answer.code);

/** Whoever signs in next doesn't send what this user has written. */
const isGone = (desk: Desk, line: Line) => session.desk !== desk || desk.lines.get(idOf(line.place)) !== line;

/** One attempt: looks at what is stored by now, and stores what that lacks. */
async function attempt(desk: Desk, line: Line): Promise<'there' | 'stored' | 'lost' | 'refused'> {
  const { next, known } = line;
  const { read, write, isTold } = textAt(line.place);
  const found = await quietly(read);
  if (isGone(desk, line)) return 'lost';
  if (!found?.success) return isRefused(found) ? 'refused' : 'lost';
  // The page has taken up what others had written, and goes on from there.
  if (line.known !== known) return attempt(desk, line);
  join(line, found.data, next);
  const { page, stored } = line;
  const isThere = isSame(stored, found.data) && !(isTold && next !== undefined);
  if (!isThere) {
    line.next ??= page;
    const again = line.state === 'late';
    const store = () => write(stored as Content, again);
    const answer = await (again ? quietly(store) : store());
    if (!answer?.success) return isRefused(answer) ? 'refused' : 'lost';
    line.sure = stored;
  }
  if (line.next === page) line.next = undefined;
  return isThere ? 'there' : 'stored';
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

/** Sends a text until a look shows that the school has all of it. */
async function send(desk: Desk, line: Line, delay = 0) {
  if (delay) await rest(line, delay);
  let hasStored = false;
  for (let pause = MOMENT, repeats = 0; !isGone(desk, line); ) {
    const { turn } = line;
    const outcome = await attempt(desk, line);
    if (isGone(desk, line)) return;
    const isNewest = turn === line.turn;
    hasStored ||= outcome === 'stored';
    // A school that stores some words in its own way isn't asked for ever.
    repeats = isNewest && outcome === 'stored' ? repeats + 1 : 0;
    const isOver = isNewest && (outcome === 'refused' || outcome === 'there' || repeats > MOST_REPEATS);
    line.state = outcome === 'lost' ? 'late' : !isOver ? 'sending' : outcome === 'refused' ? 'refused' : 'resting';
    if (isNewest && outcome !== 'lost')
      for (const tellWriter of line.writers.splice(0)) tellWriter(outcome === 'refused' ? undefined : line.stored);
    for (const goOn of line.readers.splice(0)) goOn();
    desk.keep();
    tell();
    if (line.state === 'resting') line.before = line.stored;
    if (outcome === 'there' && isOver && hasStored) void wait(LAST_LOOK).then(() => lookAgain(desk, line, turn));
    if (isOver) return;
    if (outcome !== 'lost') pause = MOMENT;
    if (outcome === 'lost' || (outcome === 'stored' && !line.isUrgent)) await rest(line, pause);
    line.isUrgent = false;
    pause = Math.min(2 * pause, LONGEST_PAUSE);
  }
}

/** Whoever has written on since has looked, too. */
function lookAgain(desk: Desk, line: Line, turn: number) {
  if (line.state === 'resting' && line.turn === turn) hurry(desk, line);
}

/** Starts the next attempt as soon as there is none under way. */
function hurry(desk: Desk, line: Line, delay = 0) {
  const isIdle = line.state === 'resting' || line.state === 'refused';
  if (isIdle) {
    line.state = 'sending';
    void send(desk, line, delay);
  } else if (line.wake) line.wake();
  else line.isUrgent = true;
}

function lineOf({ lines }: Desk, place: TextPlace, known?: Content) {
  const begun = lines.get(idOf(place));
  if (begun) return begun;
  const line: Line = {
    place,
    stored: known,
    before: known,
    sure: known,
    state: 'resting',
    turn: 0,
    past: [],
    writers: [],
    readers: [],
  };
  lines.set(idOf(place), line);
  return line;
}

/** Keeps what belongs together and is sent later, such as a form that is being filled in. */
export function holdText(place: TextPlace, next: Content) {
  lineOf(theDesk(), place).next = next;
  theDesk().keep();
}
/** For what has reached the school by another way. */
export function dropText(place: TextPlace) {
  theDesk().lines.delete(idOf(place));
  theDesk().keep();
}

/**
 * Stores what somebody has written, together with what others have stored since. The answer is the text that came of it,
 * once the school has the newest words. `known` is what the page had from here, or has taken up since.
 */
export function writeText<Text extends Content>(place: TextPlace, next: Text, known?: Text) {
  const desk = theDesk();
  const line = lineOf(desk, place, known);
  if (known !== undefined && !isSame(known, line.known)) Object.assign(line, { known, page: known });
  // Whoever begins to write only wants to know what others have written.
  line.turn++;
  const isNew = line.next !== undefined || !isSame(next, line.page) || textAt(place).isTold;
  if (isNew) Object.assign(line, { next, screen: getRouter().key });
  desk.keep();
  tell();
  return new Promise<Text | undefined>((resolve) => {
    line.writers.push(resolve as (stored?: Content) => void);
    if (line.state === 'resting' || line.state === 'refused')
      hurry(desk, line, isNew && typeof next === 'string' ? FIRST_WORDS : 0);
  });
}

/** Who reads a text again waits here first, or would go on from an old version. */
export async function saved(id: string) {
  const desk = theDesk();
  await desk.isReady;
  const line = desk.lines.get(id);
  if (line?.next === undefined) return;
  const tried = new Promise<void>((resolve) => line.readers.push(resolve));
  hurry(desk, line);
  await tried;
  if (line.state === 'sending') await saved(id);
}

/** A text for somebody who may go on writing it: with what the school still lacks of what was written here. */
export async function openText<Text extends Content>(place: TextPlace) {
  await saved(idOf(place));
  const line = theDesk().lines.get(idOf(place));
  if (line?.next === undefined) {
    if (line) line.known = undefined;
    const answer = await textAt(place).read();
    return answer?.success ? (answer.data as Text) : undefined;
  }
  // The school can't be asked: what the device has goes on.
  join(line, line.sure ?? line.next);
  const { stored } = line;
  Object.assign(line, { known: stored, page: stored, next: stored, screen: getRouter().key });
  tell();
  return stored as Text;
}

/** Nobody has a desk before they have written something. */
const unsent = () =>
  [...((session.desk as Desk | null)?.lines.values() ?? [])].filter(({ next }) => next !== undefined);
const writtenOn = (screen: string) => unsent().filter((line) => line.screen === screen);

/** A text that the school doesn't have yet: as it was written here, and with others' words. */
export const unsentText = (id: string) =>
  unsent().flatMap(({ place, next, stored }) => (idOf(place) === id ? [next, stored] : []));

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
