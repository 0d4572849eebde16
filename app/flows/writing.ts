import { isEqual } from '#/domain/json';
import type { Content } from '#/domain/merging';
import { baseOf, isCut, takeIn, writeIn } from '#/domain/textVersions';
import type { Answer, Refused } from '#/net/answer';

/** New words wait so long for a save: the beginnings of two people's sentences can't be told apart by one letter. */
const FIRST_WORDS = 1000;
/** Whole sentences can be told apart best: they are saved once nobody has typed for so long, */
const BREATH = 700;
/** or when somebody has typed for so long without that. */
const LONG_SENTENCE = 4000;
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
/** So often words are put back that have gone missing. Then somebody means it, or the school stores them in its own way. */
const MOST_REPEATS = 6;

/** How the school gives and takes a text: as a whole, and without a word about who has written what. */
type School = {
  read: () => Promise<Answer<Content>>;
  /** `again` after an attempt that failed */
  write: (text: Content, again: boolean) => Promise<Answer<unknown>>;
  /** the user is told of each save, also of one that changes nothing */
  isTold?: boolean;
  /** calls back when the school can be reached again */
  onBack: (handler: () => void) => () => void;
  /** whoever signs in next doesn't send what this user has written */
  isLeft: () => boolean;
  /** something may show differently now, or has to be kept */
  onChange: () => void;
  /** nothing written here can get lost any more, and nobody looks on */
  onEnd: () => void;
};

/** A version of the text. Once it was sent, others may write on it. It stands since the first look that found it. */
export type Step = { text: Content; isSent: boolean; standsSince?: number };

/** A text that somebody writes, or has just written, while others may do so, too. */
export type Writing = {
  school: School;
  /** What was written here lately, step by step. The last one is the text as it should be. */
  steps: Step[];
  /** what the school has surely had lately, the newest last */
  past: Content[];
  state: 'calm' | 'late' | 'refused';
  refusal?: Refused;
  /** when the words were begun that have not been saved */
  begunAt: number;
  /** when somebody wrote last, and when its page asked last */
  writtenAt: number;
  askedAt: number;
  /** saves since the last new word */
  repeats: number;
  isFollowed: boolean;
  /** wait for the next look */
  waiting: (() => void)[];
  /** ends the pause before it, after a delay that is shorter */
  wake?: (delay?: number) => void;
  isUrgent?: boolean;
};

export const beginWriting = (school: School, steps: Step[]): Writing => ({
  school,
  steps,
  past: steps.flatMap(({ text, isSent }) => (isSent ? [text] : [])),
  state: 'calm',
  begunAt: 0,
  writtenAt: 0,
  askedAt: 0,
  repeats: 0,
  isFollowed: false,
  waiting: [],
});

export const newest = ({ steps }: Writing) => steps.at(-1)?.text as Content;
export const isUnsent = (writing: Writing) => !isEqual(newest(writing), writing.past.at(-1));

/** Somebody writes, here or elsewhere, or words are still on their way. */
const isBusy = (writing: Writing) =>
  isUnsent(writing) || writing.steps.length > 1 || Date.now() - writing.writtenAt < LONG_WAY;

/** The text has changed here. */
export function change(writing: Writing, text: Content) {
  if (isEqual(text, newest(writing))) return;
  const writtenAt = Date.now();
  if (writing.steps.at(-1)?.isSent === false) writing.steps.pop();
  else writing.begunAt = writtenAt;
  writing.steps.push({ text, isSent: false });
  Object.assign(writing, { writtenAt, repeats: 0 });
}

/** Takes what somebody has made of `before`; nothing new only asks for what others have written. */
export function write(writing: Writing, next: Content, before?: Content) {
  writing.askedAt = Date.now();
  if (isEqual(next, before)) {
    if (writing.state !== 'refused') follow(writing);
    return;
  }
  const { state } = writing;
  const isFirst = !isBusy(writing);
  const versions = writing.steps.map(({ text }) => text);
  change(writing, before === undefined ? next : writeIn(versions, before, next));
  if (isFirst && state === 'calm') writing.wake?.(FIRST_WORDS);
  follow(writing, FIRST_WORDS);
}

/** What was written here lately, on top of what the school has. `isBack` says that it had the same before. */
export function takenIn(steps: Step[], found: Content, isBack = false): Step[] {
  const now = Date.now();
  const sent = steps.flatMap(({ text, isSent }) => (isSent ? [text] : []));
  if (!sent.length) return [{ text: found, isSent: true, standsSince: now }, ...steps];
  // Others have read by now what has stood for longer than the pause between two looks.
  const stoodFor = (time: number) => steps.findLastIndex(({ standsSince = now + 1 }) => standsSince <= now - time);
  const stood = stoodFor(0);
  // Nobody stores a text unchanged: somebody has seen the words that stood there, and taken them out.
  const at = isBack && stood >= 0 ? stood : baseOf(sent, found, stood, stoodFor(GLANCE));
  const all = steps.map(({ text }) => text);
  return takeIn(all, at, found).map((text, index) => ({
    text,
    isSent: index < sent.length,
    standsSince: index <= at ? (steps[index]?.standsSince ?? now) : undefined,
  }));
}

/** The school has this text now. */
function remember(writing: Writing, text: Content) {
  if (!isEqual(text, writing.past.at(-1))) writing.past = [...writing.past, text].slice(-MOST_PAST);
}

/** Takes in what the school has. */
function find(writing: Writing, found: Content) {
  const { past } = writing;
  const before = newest(writing);
  const isBack = past.some((text) => isEqual(text, found)) && isCut(past.at(-1) as Content, found);
  writing.steps =
    writing.repeats > MOST_REPEATS ? [{ text: found, isSent: true }] : takenIn(writing.steps, found, isBack);
  remember(writing, found);
  const now = Date.now();
  if (!isEqual(before, newest(writing))) writing.writtenAt = now;
  // Nobody is still at work on what had given way so long ago.
  const last = writing.steps.findLastIndex(({ standsSince = now }) => standsSince < now - LONG_WAY);
  if (last > 0) writing.steps.splice(0, last);
}

/** An outage may answer, too, with words of its own. */
const OUTAGE = [0, 502, 503, 504];
function stateAfter(writing: Writing, answer: Answer<unknown>) {
  if (answer?.success) return 'calm';
  if (!answer || OUTAGE.includes(answer.code)) return 'late';
  writing.refusal = answer;
  return 'refused';
}

function isMidSentence({ begunAt, writtenAt }: Writing) {
  const now = Date.now();
  return now - begunAt < (now - writtenAt < BREATH ? LONG_SENTENCE : FIRST_WORDS);
}

/** Looks at what is stored by now, and stores what that lacks. */
async function look(writing: Writing): Promise<Writing['state']> {
  const { school, state } = writing;
  const found = await school.read();
  if (school.isLeft() || !found?.success) return stateAfter(writing, found);
  find(writing, found.data);
  const step = writing.steps.at(-1) as Step;
  const isThere = isEqual(step.text, found.data) && (step.isSent || !school.isTold);
  if (!isThere && isMidSentence(writing)) return 'calm';
  step.isSent = true;
  if (isThere) return 'calm';
  // The device has to know: it may go off before an answer comes.
  school.onChange();
  const answer = await school.write(step.text, state === 'late');
  if (answer?.success) {
    remember(writing, step.text);
    writing.repeats++;
  }
  return stateAfter(writing, answer);
}

const rest = (writing: Writing, pause: number) =>
  new Promise<void>((resolve) => {
    const end = () => {
      clearTimeout(timer);
      forget?.();
      writing.wake = undefined;
      resolve();
    };
    let timer = setTimeout(end, pause);
    const forget = writing.state === 'late' ? writing.school.onBack(end) : undefined;
    writing.wake = (delay = 0) => {
      clearTimeout(timer);
      if (delay) timer = setTimeout(end, delay);
      else end();
    };
  });

/** How long until the next look; nothing when there is none to come. */
function pauseAfter(writing: Writing, failures: number) {
  if (writing.state === 'refused') return;
  if (writing.state === 'late') return Math.min(MOMENT * 2 ** failures, LONGEST_PAUSE);
  // Two who always save at the same instant would never read each other.
  if (isBusy(writing)) return MOMENT * (0.7 + 0.6 * Math.random());
  return Date.now() - writing.askedAt < GLANCE ? GLANCE : undefined;
}

async function followUp(writing: Writing, delay: number) {
  const { school, waiting } = writing;
  if (delay) await rest(writing, delay);
  for (let failures = 0; !school.isLeft(); ) {
    writing.state = await look(writing).catch((error): 'late' => {
      console.error('text', error);
      return 'late';
    });
    if (school.isLeft()) return;
    failures = writing.state === 'late' ? failures + 1 : 0;
    for (const goOn of waiting.splice(0)) goOn();
    const pause = pauseAfter(writing, failures);
    if (!pause && writing.state === 'calm') school.onEnd();
    school.onChange();
    if (!pause) break;
    if (!writing.isUrgent) await rest(writing, pause);
    writing.isUrgent = false;
  }
  writing.isFollowed = false;
}

/** Looks at the text again and again, as long as somebody writes or its page is open. */
export function follow(writing: Writing, delay = 0) {
  if (writing.isFollowed) return;
  writing.isFollowed = true;
  void followUp(writing, delay);
}

/** The next look comes at once. */
export function hurry(writing: Writing) {
  writing.begunAt = 0;
  if (!writing.isFollowed) follow(writing);
  else if (writing.wake) writing.wake();
  else writing.isUrgent = true;
}

export const nextLook = (writing: Writing) =>
  new Promise<void>((resolve) => {
    writing.waiting.push(resolve);
    hurry(writing);
  });
