/*
 * Lets simulated devices edit one text at the same time through `createTextSync`, and checks that
 * the devices and the server end with the same content. `open` is one device; the `school` object
 * passed to it is the server that devices share. `openTextPage` adds a caret and typing at human
 * speed, and `play` repeats a scene on every kind of connection and compares the results. The
 * scenes are only started, not awaited: they move on while `clock.run` lets the fake time pass.
 */
import type { Content } from '#/domain/merging';
import { type Question, QuestionType } from '#/domain/questions';
import { wait } from '#/platform/wait';
import { newQuestion } from '../../../portrait/exam/kinds';
import { startClock } from '../../../test/clock';
import { applyEdit, createTextSync, latestText, type Step, startPolling } from './textSync';

let clock: ReturnType<typeof startClock>;
beforeEach(() => {
  clock = startClock();
});
afterEach(() => clock.stop());

const upTo = (time: number) => Math.random() * time;
/**
 * Waits a random time of at most this many seconds, so that the order of the people's actions
 * differs between rounds.
 */
const seconds = (most: number) => wait(upTo(1000 * most));

/**
 * Each request draws its own values: `up` and `down` are the milliseconds before and after the
 * server does its work.
 */
const connections = {
  good: () => ({ up: 20 + upTo(60), down: 20 + upTo(60), isLost: false }),
  slow: () => ({ up: 50 + upTo(3000), down: 50 + upTo(500), isLost: false }),
  bad: () => ({ up: 50 + upTo(600), down: 50 + upTo(600), isLost: Math.random() < 0.1 }),
  /** Down for everybody during three of every ten seconds. */
  broken: () => ({ up: 20 + upTo(60), down: 20 + upTo(60), isLost: Date.now() % 10_000 < 3000 }),
};
type Connection = keyof typeof connections;

/** A device with an open page, which passes on each change and polls for others' changes every two seconds. */
function open<Text extends Content>(school: { text: Text }, connection: Connection) {
  let isOpen = true;
  async function request<Data>(work: () => Data) {
    const { up, down, isLost } = connections[connection]();
    await wait(up);
    // A lost request fails in one of two ways. Half of them never reach the server; for the others
    // the work is done and only the answer is missing. The device can't tell which, so sending
    // again must not double any words.
    if (isLost && Math.random() < 0.5) return undefined;
    const data = work();
    await wait(down);
    return isLost ? undefined : { success: true as const, data };
  }
  /** What the device stores when the app closes. */
  let stored: Step[] = [{ text: school.text, isSent: true }];
  // Starts a sync from what the device has stored: at first the server's text, after `leave` the
  // steps of the sync before.
  const begin = () => {
    const sync = createTextSync(
      {
        read: () => request(() => school.text),
        // The server replaces the whole text without merging, so a save can overwrite words that
        // it has just received from another device. Bringing them back is up to the syncs.
        write: (text) => request(() => Object.assign(school, { text })),
        // Never reports a reconnection, so a sync has to recover by its own retries and polling.
        onReconnect: () => () => undefined,
        isCancelled: () => !isOpen,
        onChange: () => {
          // Once the app is closed nothing more is stored, so `leave` continues from the last
          // change before it.
          if (isOpen) stored = sync.steps;
        },
        onFinished: () => undefined,
      },
      stored,
    );
    startPolling(sync);
    return sync;
  };
  let sync = begin();
  let page = school.text;
  // `page` is still the text before the edit when it is passed on, which shows the sync what the
  // user has changed. Then the merged text replaces it, with the others' words.
  const change = (next: Text) => {
    applyEdit(sync, next, page);
    page = latestText(sync) as Text;
  };
  // An edit that changes nothing, which only brings in others' words. The timer keeps running
  // while the app is closed, so polling resumes after `leave`.
  const poll = () => {
    if (isOpen) change(page);
    setTimeout(poll, 2000);
  };
  poll();
  return {
    change,
    page: () => page,
    // The old sync learns of the closing only through `isCancelled`, and `isOpen` is shared with
    // the new one. So `time` must be long enough for it to ask before the app opens again.
    async leave(time: number) {
      isOpen = false;
      await wait(time);
      isOpen = true;
      sync = begin();
      page = latestText(sync) as Text;
    },
  };
}

/** The same for a text with lines. The caret stays behind the words in `caret`, wherever they move. */
function openTextPage(school: { text: string }, connection: Connection) {
  const { change, page, leave } = open(school, connection);
  let caret = '';
  const replace = (from: number, to: number, words: string) => change(page().slice(0, from) + words + page().slice(to));
  // Right behind the last occurrence of `caret`: for '定义' in `NOTE` that is 3 + 2 = 5, just before
  // the line break. An empty `caret` gives the end of the text.
  const place = () => page().lastIndexOf(caret) + caret.length;
  async function type(words: string) {
    for (const letter of words) {
      // The place is searched again for each letter, since a merge may have moved the words during
      // the wait.
      replace(place(), place(), letter);
      caret += letter;
      await wait(150 + upTo(400));
    }
  }
  /** After the first letter the caret follows the user's own words, since others may insert text before them. */
  async function begin(words: string) {
    // An empty entry leaves just the line break that `listBehind` has typed.
    if (!words) return;
    const first = words.slice(0, 1);
    replace(place(), place(), first);
    // For a moment one letter alone marks the place, so it must not occur further down in the
    // text. That is why the list entries in the tests begin with different digits.
    caret = first;
    await type(words.slice(1));
  }
  async function writeBehind(words: string, own: string) {
    await seconds(2);
    caret = words;
    await begin(own);
  }
  return {
    page,
    leave,
    writeBehind,
    /** Types a wrong letter, and corrects it some seconds later. */
    async correctBehind(words: string, own: string) {
      // Types, for example, 作业周五树, then removes 树 and goes on with 交给助教. If a merge brings the
      // deleted letter back, the final text is wrong.
      await writeBehind(words, `${own.slice(0, 4)}树`);
      await seconds(3);
      replace(place() - 1, place(), '');
      // Without this, `caret` would still end in the deleted letter and no longer be found in the
      // text.
      caret = caret.slice(0, -1);
      await seconds(2);
      await type(own.slice(4));
    },
    async listBehind(words: string, ...entries: string[]) {
      caret = words;
      for (const entry of entries) {
        await type('\n');
        await seconds(3);
        await begin(entry);
      }
    },
    /** Replaces words that have been there for some seconds. */
    async rewrite(words: string, own: string) {
      while (!page().includes(words)) await wait(500);
      await wait(7000);
      // The first letter replaces the selected words in a single change, as when typing over a
      // selection.
      replace(page().indexOf(words), page().indexOf(words) + words.length, own.slice(0, 1));
      caret = own.slice(0, 1);
      await type(own.slice(1));
    },
    async paste(words: string, own: string) {
      await seconds(4);
      caret = words;
      // All the words arrive in one change, unlike those that are typed.
      replace(place(), place(), own);
    },
    async cut(words: string) {
      await seconds(4);
      replace(page().indexOf(words), page().indexOf(words) + words.length, '');
    },
  };
}
type Person = ReturnType<typeof openTextPage>;

/**
 * With four kinds of connection, this makes 80 rounds for each scene.
 */
const ROUNDS = 20;
/** Plays many rounds on each kind of connection. In the end all devices and the server must have the same text. */
async function play<Round>(
  begin: (connection: Connection) => Round,
  texts: (round: Round) => unknown[],
  ends: unknown[],
) {
  const names = Object.keys(connections) as Connection[];
  const rounds = names.flatMap((connection) => Array.from({ length: ROUNDS }, () => begin(connection)));
  // Within this minute of fake time all typing, retries and merges must have settled; a longer
  // scene needs more.
  await clock.run(60_000);
  const isRight = (text: unknown) => ends.some((end) => JSON.stringify(end) === JSON.stringify(text));
  // The first text of a round is the server's and must be one of `ends`. The others must equal it,
  // so two devices that settle on different permitted ends still fail. Comparing JSON makes this
  // work for question sets, too.
  const wrong = rounds.map(texts).filter(([text, ...others]) => {
    return !isRight(text) || others.some((other) => JSON.stringify(other) !== JSON.stringify(text));
  });
  expect(wrong).toEqual([]);
}

const NOTE = '极限的定义\n今天讲极限。下周考试。\n左右都看';
/**
 * They begin with different letters, none of which is in `NOTE`, so `begin` can find its place by
 * the first letter.
 */
const [FIRST, SECOND, THIRD] = ['请大家预习第三章', '作业周五交给助教', '带上计算器和直尺'];

// Where both write at the same place, either order is right, so these scenes list two ends. Words
// mixed letter by letter match neither.
test.each<[string, note: string, people: (one: Person, other: Person) => unknown, ...ends: string[]]>([
  [
    'one writes and then watches, the other one corrects their own words',
    NOTE,
    (one, other) => [one.writeBehind('定义', FIRST), other.correctBehind('左右都看', SECOND)],
    `极限的定义${FIRST}\n今天讲极限。下周考试。\n左右都看${SECOND}`,
  ],
  [
    'both write at the end of one line',
    NOTE,
    (one, other) => [one.writeBehind('考试。', FIRST), other.writeBehind('考试。', SECOND)],
    `极限的定义\n今天讲极限。下周考试。${FIRST}${SECOND}\n左右都看`,
    `极限的定义\n今天讲极限。下周考试。${SECOND}${FIRST}\n左右都看`,
  ],
  [
    'both make lists whose lines have words in common',
    NOTE,
    (one, other) => [
      one.listBehind('定义', `1、请大家注意：${FIRST}`, `2、请大家注意：${SECOND}`),
      other.listBehind('都看', `3、请大家注意：${THIRD}`, '4、请大家注意：不考试'),
    ],
    `极限的定义\n1、请大家注意：${FIRST}\n2、请大家注意：${SECOND}\n今天讲极限。下周考试。\n左右都看\n3、请大家注意：${THIRD}\n4、请大家注意：不考试`,
  ],
  [
    'one makes a list, the other one writes above it',
    NOTE,
    (one, other) => [one.listBehind('考试。', FIRST, SECOND), other.correctBehind('定义', THIRD)],
    `极限的定义${THIRD}\n今天讲极限。下周考试。\n${FIRST}\n${SECOND}\n左右都看`,
  ],
  [
    'one breaks the line at whose end the other one writes',
    NOTE,
    (one, other) => [one.listBehind('讲极限。', ''), other.writeBehind('考试。', FIRST)],
    `极限的定义\n今天讲极限。\n下周考试。${FIRST}\n左右都看`,
  ],
  [
    'one pastes two lines where the other one writes',
    NOTE,
    (one, other) => [one.paste('考试。', `${FIRST}\n${SECOND}`), other.writeBehind('考试。', THIRD)],
    `极限的定义\n今天讲极限。下周考试。${FIRST}${THIRD}\n${SECOND}\n左右都看`,
    `极限的定义\n今天讲极限。下周考试。${THIRD}${FIRST}\n${SECOND}\n左右都看`,
  ],
  [
    'both begin on an empty text',
    '',
    (one, other) => [one.writeBehind('', FIRST), other.writeBehind('', SECOND)],
    `${FIRST}\n${SECOND}`,
    `${SECOND}\n${FIRST}`,
  ],
  [
    'one deletes a line in which the other one writes',
    NOTE,
    (one, other) => [one.cut('\n今天讲极限。下周考试。'), other.writeBehind('考试。', FIRST)],
    `极限的定义\n${FIRST}\n左右都看`,
  ],
  [
    'one replaces a line, together with what the other one has added to it',
    NOTE,
    (one, other) => [one.rewrite(`下周考试。${FIRST}`, SECOND), other.writeBehind('考试。', FIRST)],
    `极限的定义\n今天讲极限。${SECOND}\n左右都看`,
  ],
  [
    'one closes the app right after the last letter, and opens it again later',
    NOTE,
    (one, other) => [one.writeBehind('定义', FIRST).then(() => one.leave(10_000)), other.writeBehind('都看', SECOND)],
    `极限的定义${FIRST}\n今天讲极限。下周考试。\n左右都看${SECOND}`,
  ],
])('%s: all words are there in the end, exactly once', async (_, note, people, ...ends) => {
  const begin = (connection: Connection) => {
    const school = { text: note };
    const [one, other] = [openTextPage(school, connection), openTextPage(school, connection)];
    // Not awaited: both people have to write at the same time.
    people(one, other);
    return { school, one, other };
  };
  await play(begin, ({ school, one, other }) => [school.text, one.page(), other.page()], ends);
});

test('a text is saved soon, even if the clock is set back meanwhile', async () => {
  const school = { text: NOTE };
  const { change } = open(school, 'good');
  await clock.run(10_000);
  change(NOTE + FIRST);
  const now = jest.mocked(Date.now).getMockImplementation() as () => number;
  // Time goes on, but one hour behind. A sync that waited for a fixed time of day would now be an
  // hour late, far more than the five seconds below.
  jest.mocked(Date.now).mockImplementation(() => now() - 3_600_000);
  await clock.run(5000);
  expect(school.text).toBe(NOTE + FIRST);
});

test('two people edit two questions of one set: both edits are kept', async () => {
  const questions = (...titles: string[]) =>
    titles.map((title, index) => ({ id: `q${index}`, type: QuestionType.Subjective, title, score: 5 }));
  const begin = (connection: Connection) => {
    const school = { text: questions('极限', '导数') };
    const people = [FIRST, SECOND].map((words, mine) => {
      const { change, page } = open(school, connection);
      const fill = async () => {
        for (const letter of words) {
          // Starts from the current page for each letter and touches only the person's own
          // question, so the other's merged letters stay.
          change(page().map((one, index) => (index === mine ? { ...one, title: one.title + letter } : one)));
          await wait(150 + upTo(400));
        }
      };
      void fill();
      return page;
    });
    return { school, people };
  };
  const ends = [questions(`极限${FIRST}`, `导数${SECOND}`)];
  await play(begin, ({ school, people }) => [school.text, ...people.map((page) => page())], ends);
});

test('two people add a question of the same kind at the same time: both questions are kept', async () => {
  const begin = (connection: Connection) => {
    const school: { text: Question[] } = { text: [] };
    const people = ['第三题画出图', '第三题写出步骤'].map((words) => {
      const { change, page } = open(school, connection);
      const add = async () => {
        await seconds(1);
        const added = newQuestion(QuestionType.Subjective);
        change([...page(), added]);
        // Gives the empty questions time to meet. They are of the same kind and have no words yet,
        // so a merge could take them for one.
        await seconds(2);
        for (const letter of words) {
          // Found by id, because the other person's question may have been put before it.
          change(page().map((one) => (one.id === added.id ? { ...one, title: one.title + letter } : one)));
          await wait(150 + upTo(400));
        }
      };
      void add();
      return page;
    });
    return { school, people };
  };
  // Only titles are compared, as `ends` can't know the ids of questions that are created in each
  // round.
  const titles = (questions: Question[]) => questions.map(({ title }) => title);
  const ends = [
    ['第三题画出图', '第三题写出步骤'],
    ['第三题写出步骤', '第三题画出图'],
  ];
  await play(begin, ({ school, people }) => [school.text, ...people.map((page) => page())].map(titles), ends);
});
