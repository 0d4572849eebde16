/*
 * Lets two people write in one text at the same time, over good, slow and lossy lines, and checks
 * that both pages and the school end with the same, expected text. Each person has a `Writing` of
 * their own; all they share is a school object that stores whole texts. Typing goes through
 * `write`, and `newest` gives back the page with the other one's words in it. Delays are random,
 * so each scene is played many times, and the results are read only after the clock has run.
 */
import type { Content } from '#/domain/merging';
import { wait } from '#/platform/wait';
import { startClock } from '../../test/clock';
import { beginWriting, newest, write } from './writing';

/** Between nothing and this many milliseconds. */
const upTo = (time: number) => Math.random() * time;
const seconds = (most: number) => wait(upTo(most * 1000));

const LINES = {
  good: () => ({ up: 20 + upTo(60), down: 20 + upTo(60), isLost: false }),
  // A save can take up to 3050 ms to arrive, long enough to land on a newer text of the other
  // person and replace it.
  slow: () => ({ up: 50 + upTo(3000), down: 50 + upTo(500), isLost: false }),
  lossy: () => ({ up: 50 + upTo(600), down: 50 + upTo(600), isLost: Math.random() < 0.1 }),
};
type Line = keyof typeof LINES;

/** A school that takes and gives whole texts, and knows nobody. */
const makeSchool = (text: Content) => ({ text });

/** Somebody with an open page: it hands over each change, and asks every second what others have written. */
function open<Text extends Content>(school: { text: Text }, line: Line) {
  async function reach<Data>(work: () => Data) {
    const { up, down, isLost } = LINES[line]();
    await wait(up);
    // Half of the lost requests never arrive; the other half do their work and lose only the
    // answer. At one loss in ten, each kind makes up about 5 percent. The writer gets undefined
    // both times and can't tell them apart.
    if (isLost && Math.random() < 0.5) return undefined;
    const data = work();
    await wait(down);
    return isLost ? undefined : { success: true as const, data };
  }
  const writing = beginWriting(
    {
      read: () => reach(() => school.text),
      write: (text) => reach(() => Object.assign(school, { text })),
      // Never calls back, so after a lost answer only the pause leads to the next attempt.
      onBack: () => () => undefined,
      isLeft: () => false,
      onChange: () => undefined,
      onEnd: () => undefined,
    },
    [{ text: school.text, isSent: true }],
  );
  let page = school.text;
  // `page` is what the person had before their eyes, and `write` needs it to tell their change
  // from the other one's. It is renewed afterwards, as the newest text may hold more than `next`.
  const change = (next: Text) => {
    write(writing, next, page);
    page = newest(writing) as Text;
  };
  const lookOn = () => {
    // An unchanged page counts as no writing: it only keeps the looks going and fetches what they
    // have found.
    change(page);
    setTimeout(lookOn, 1000);
  };
  lookOn();
  return { change, page: () => page };
}

/** A person at a page with one text, whose caret stands behind the words that they know. */
function sit(school: { text: string }, line: Line) {
  const { change, page } = open(school, line);
  let caret = '';
  // The caret is found by the words before it, so it moves along when the other one writes further
  // up. Behind 定义 in `NOTE` it is 3 + 2 = 5, just before the line break. An empty caret gives the
  // end of the text.
  const place = () => page().lastIndexOf(caret) + caret.length;
  const replace = (from: number, to: number, words: string) => change(page().slice(0, from) + words + page().slice(to));
  return {
    page,
    goBehind(words: string) {
      caret = words;
    },
    async type(words: string) {
      for (const letter of words) {
        replace(place(), place(), letter);
        // Six characters are kept: 定义 followed by 请大家预习 becomes 义请大家预习.
        caret = (caret + letter).slice(-6);
        // At most 550 ms, which is less than `BREATH`: steady typing counts as one sentence that
        // goes on.
        await wait(150 + upTo(400));
      }
    },
    async takeBack(count: number) {
      for (let left = count; left > 0; left--) {
        replace(place() - 1, place(), '');
        // The caret has to lose the same letter as the page, or its words would not be found
        // again.
        caret = caret.slice(0, -1);
        await wait(100);
      }
    },
    cut: (words: string) => replace(page().indexOf(words), page().indexOf(words) + words.length, ''),
  };
}
type Person = ReturnType<typeof sit>;

const NOTE = '极限的定义\n今天讲极限。下周考试。\n左右都看';
const [FIRST, SECOND, THIRD] = ['请大家预习第三章', '作业周五交给助教', '带上计算器和直尺'];

/** What two people do at the same time, and the text that has to come of it; of some there are two. */
const scenes: Record<
  string,
  { note?: string; play: (one: Person, other: Person) => Promise<unknown>[]; ends: string[] }
> = {
  'one watches, the other one corrects what they have just written': {
    play: (one, other) => [write1(one, '定义', FIRST), correct(other, '左右都看', SECOND)],
    ends: [`极限的定义${FIRST}\n今天讲极限。下周考试。\n左右都看${SECOND}`],
  },
  'both write at the end of one line': {
    // Either sentence may come first, but their letters must not mix.
    play: (one, other) => [write1(one, '考试。', FIRST), write1(other, '考试。', SECOND)],
    ends: [FIRST + SECOND, SECOND + FIRST].map((both) => `极限的定义\n今天讲极限。下周考试。${both}\n左右都看`),
  },
  'one makes a list, the other one writes elsewhere': {
    play: (one, other) => [list(one, '考试。', [FIRST, SECOND]), correct(other, '定义', THIRD)],
    ends: [`极限的定义${THIRD}\n今天讲极限。下周考试。\n${FIRST}\n${SECOND}\n左右都看`],
  },
  'one breaks the line at whose end the other one writes': {
    // The empty entry types nothing, so only the line break is added.
    play: (one, other) => [list(one, '讲极限。', ['']), write1(other, '考试。', FIRST)],
    ends: [`极限的定义\n今天讲极限。\n下周考试。${FIRST}\n左右都看`],
  },
  'both begin on an empty text': {
    note: '',
    play: (one, other) => [write1(one, '', FIRST), write1(other, '', SECOND)],
    ends: [`${FIRST}\n${SECOND}`, `${SECOND}\n${FIRST}`],
  },
  'one takes out a line in which the other one writes': {
    play: (one, other) => [seconds(4).then(() => one.cut('\n今天讲极限。下周考试。')), write1(other, '考试。', FIRST)],
    ends: [`极限的定义\n${FIRST}\n左右都看`],
  },
};

async function write1(person: Person, behind: string, words: string) {
  await seconds(2);
  person.goBehind(behind);
  await person.type(words);
}
/** Types some letters too many, and sees it late. */
async function correct(person: Person, behind: string, words: string) {
  // For `SECOND` this types 作业周五树. The pause gives the wrong letter time to be saved and to reach
  // the other page before it is taken back; then 交给助教 follows.
  await write1(person, behind, `${words.slice(0, 4)}树`);
  await seconds(3);
  await person.takeBack(1);
  await seconds(2);
  await person.type(words.slice(4));
}
async function list(person: Person, behind: string, entries: string[]) {
  person.goBehind(behind);
  for (const entry of entries) {
    await person.type('\n');
    await seconds(3);
    await person.type(entry);
  }
}

const clock = { ...startClock() };
afterAll(clock.stop);

const ROUNDS = 20;
const lines = Object.keys(LINES) as Line[];

test.each(Object.entries(scenes))(
  '%s: all words are there in the end, once and whole',
  async (_, { note = NOTE, play, ends }) => {
    // Three lines with 20 rounds each make 60 schools and 120 writers for a scene, all within the
    // same minute of the clock.
    const rounds = lines.flatMap((line) =>
      Array.from({ length: ROUNDS }, () => {
        const school = makeSchool(note) as { text: string };
        const [one, other] = [sit(school, line), sit(school, line)];
        // Not awaited, because the clock that moves them on is run only below.
        void Promise.all(play(one, other));
        return { line, school, pages: [one.page, other.page] };
      }),
    );
    await clock.run(60_000);
    const wrong = rounds.filter(({ school, pages }) => {
      const texts = [school.text, ...pages.map((page) => page())];
      // An allowed text at the school is not enough: a page that differs from it makes the round
      // wrong, too.
      return !ends.includes(school.text) || new Set(texts).size > 1;
    });
    // Compared as a list, so that a failure shows the line and all three texts of each wrong
    // round.
    expect(wrong.map(({ line, school, pages }) => [line, school.text, ...pages.map((page) => page())])).toEqual([]);
  },
);
