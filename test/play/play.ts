import type { Browser, BrowserContextOptions, Page } from '@playwright/test';
import type { Server } from '../devices';
import { chooseSchool, signIn } from '../journeys/steps';
import { othersAt, told, untold } from './acts';
import { type Dice, diceOf } from './dice';
import { type Line, lineOf } from './line';
import { go, goHome, isAt, readNews, screens, textOf } from './screens';

/** Who has the app open, by phone. */
const people = { 王老师: '13800000001', 李助教: '13800000002', 陈小明: '13800000011', 林小红: '13800000012' };
type Name = keyof typeof people;
/** `where` names the screen that they look at. */
type Person = { name: Name; page: Page; line: Line; dice: Dice; where?: string };

/** High enough for whole lists: what lies below the edge of a phone is drawn when somebody scrolls there. */
const viewport = { width: 412, height: 2400 };
/** So long a screen may take until it shows what the school has. */
const PATIENCE = 30_000;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Goes to another screen, whatever happens meanwhile. */
async function move(person: Person) {
  const { page, dice } = person;
  person.where = undefined;
  for (let tries = 0; tries < 4 && !person.where; tries++) {
    const name = dice.one(Object.keys(screens)) ?? '';
    const screen = screens[name];
    await goHome(page);
    if (!screen || (await go(page, screen, 3000))) continue;
    for (let looks = 0; looks < 10 && !isAt(page, screen); looks++) await wait(100);
    if (isAt(page, screen)) person.where = name;
  }
}

/** The lines that only one of two texts has, from the first difference to the last. */
function differing(text: string[], other: string[]) {
  let [start, end] = [0, 0];
  while (start < text.length && text[start] === other[start]) start++;
  while (end < Math.min(text.length, other.length) - start && text.at(-1 - end) === other.at(-1 - end)) end++;
  return text.slice(start, text.length - end).join(' | ');
}

/** Opens a person's screen anew, and says how it differs from the old one, if it still does after a while. */
async function compare({ page, line, where = '' }: Person) {
  const screen = screens[where];
  if (!screen) return undefined;
  const fresh = await page.context().newPage();
  try {
    await fresh.goto('/');
    let missing = await go(fresh, screen, 8000);
    let [old, now]: [string[], string[]] = [[], []];
    for (const end = Date.now() + PATIENCE; Date.now() < end; await wait(300)) {
      // On a busy machine it may only have been late.
      if (missing) {
        await goHome(fresh);
        missing = await go(fresh, screen, 8000);
      }
      await Promise.all([readNews(page), readNews(fresh)]);
      // The app has led them away: their class is over, or the group is gone.
      if (!isAt(page, screen)) return undefined;
      [old, now] = await Promise.all([textOf(page), textOf(fresh)]);
      const isSame = !differing(now, old) && (screen.inPages || !differing(old, now));
      if (isSame && line.isQuiet()) return undefined;
    }
    const without = missing ? `, where "${missing}" is missing` : '';
    return `shows: ${differing(old, now)}\n  opened anew${without}: ${differing(now, old)}`;
  } finally {
    await fresh.close();
  }
}

type Options = {
  seed: number;
  names?: Name[];
  /** asked before each round */
  goesOn: (round: number) => boolean;
  context: BrowserContextOptions;
  log?: (text: string) => void;
};

/**
 * People have the app open while others work in their course, at random, and while their lines lose and delay. Whenever all
 * is calm, each of their screens has to show the same as if it were opened anew. Gives what differed.
 */
export async function play(
  browser: Browser,
  server: Server,
  { seed, names = Object.keys(people) as Name[], goesOn, context, log = () => undefined }: Options,
) {
  const dice = diceOf(seed);
  const scene = { dice, server, ...othersAt(server) };
  const differences: string[] = [];

  const open = async (name: Name, index: number): Promise<Person> => {
    const baseURL = `http://localhost:${server.port}`;
    const page = await (await browser.newContext({ ...context, viewport, baseURL })).newPage();
    // How often a line is used depends on time: its luck may not change where people go.
    const line = await lineOf(page, diceOf(seed + 10 * index + 1));
    await page.goto('/');
    await chooseSchool(page);
    await signIn(page, people[name]);
    await page.getByRole('tab', { name: '首页' }).waitFor();
    return { name, page, line, dice: diceOf(seed + 10 * index + 2) };
  };
  const persons = await Promise.all(names.map(open));

  /** Lets others do a few things, while some lose their line. Gives what was done. */
  const act = async () => {
    const done: string[] = [];
    const breaks: Promise<void>[] = [];
    for (let acts = dice.between(2, 8); acts > 0; acts--) {
      const kinds = dice.chance(0.2) ? untold : told;
      const what = dice.one(Object.keys(kinds)) ?? '';
      const away = dice.chance(0.2) ? dice.one(persons) : undefined;
      if (away) breaks.push(away.line.breakOff(dice.between(1000, 6000)));
      await wait(dice.between(0, 800));
      const how = await kinds[what]?.(scene)?.catch((refused: Error) => refused.message);
      if (how) done.push(`${what}: ${how}`);
    }
    await Promise.all(breaks);
    return done;
  };

  for (let round = 1; goesOn(round); round++) {
    for (const { line } of persons) line.become('bad');
    const moving = persons.map((person) => {
      const isLost = !person.where || !isAt(person.page, screens[person.where] ?? { at: '', by: [] });
      return person.dice.chance(0.5) || isLost ? move(person) : undefined;
    });
    const [done] = await Promise.all([act(), ...moving]);
    for (const { line } of persons) line.become('good');
    // Whoever was away asks for everything: what no event tells, and what was lost on the bad line.
    await Promise.all(persons.map(({ line }) => line.breakOff(1000)));

    const places = persons.map(({ name, where = 'nowhere' }) => `${name} at ${where}`);
    log(`${[`Round ${round}: ${places.join(', ')}`, ...done].join('\n  ')}`);
    const check = async (person: Person) => {
      const difference = await compare(person);
      if (!difference) return;
      const text = `✗ SEED=${seed}, round ${round}, ${person.name} at ${person.where}\n  ${difference}`;
      differences.push(text);
      log(text);
      // What comes next is judged from a new start.
      person.where = undefined;
      await person.page.goto('/');
    };
    await Promise.all(persons.map(check));
  }
  for (const { page } of persons) await page.context().close();
  return differences;
}
