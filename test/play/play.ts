import type { Browser, BrowserContextOptions, Page } from '@playwright/test';
import type { Server } from '../devices';
import { chooseSchool, signIn } from '../journeys/steps';
import { actsWithEvents, actsWithoutEvents, addOthers } from './acts';
import { type Dice, diceOf } from './dice';
import { type Network, networkOf } from './network';
import { closeNotices, go, goHome, isAt, screens, textOf } from './screens';

/** The users who have the app open, and their phone numbers. */
const people = { 王老师: '13800000001', 李助教: '13800000002', 陈小明: '13800000011', 林小红: '13800000012' };
type Name = keyof typeof people;
/** `where` is the name of the current screen. */
type Person = { name: Name; page: Page; network: Network; dice: Dice; where?: string };

/** High enough for whole lists, which render only visible rows. */
const viewport = { width: 412, height: 2400 };
/** A screen may take this long to show the current data. */
const SYNC_TIMEOUT_MS = 30_000;
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** Opens another random screen; retries if others remove it meanwhile. */
async function move(person: Person) {
  const { page, dice } = person;
  person.where = undefined;
  for (let tries = 0; tries < 4 && !person.where; tries++) {
    const name = dice.one(Object.keys(screens)) ?? '';
    const screen = screens[name];
    await goHome(page);
    if (!screen || (await go(page, screen, 3000))) continue;
    for (let checks = 0; checks < 10 && !isAt(page, screen); checks++) await wait(100);
    if (isAt(page, screen)) person.where = name;
  }
}

/** The lines of `text` from the first to the last difference to `other`. */
function differing(text: string[], other: string[]) {
  let [start, end] = [0, 0];
  while (start < text.length && text[start] === other[start]) start++;
  while (end < Math.min(text.length, other.length) - start && text.at(-1 - end) === other.at(-1 - end)) end++;
  return text.slice(start, text.length - end).join(' | ');
}

/** Opens the same screen in a new page, and returns the differences if there still are any after a while. */
async function compare({ page, network, where = '' }: Person) {
  const screen = screens[where];
  if (!screen) return undefined;
  const fresh = await page.context().newPage();
  try {
    await fresh.goto('/');
    let missing = await go(fresh, screen, 8000);
    let [old, now]: [string[], string[]] = [[], []];
    for (const end = Date.now() + SYNC_TIMEOUT_MS; Date.now() < end; await wait(300)) {
      // On a busy machine it may just have been slow.
      if (missing) {
        await goHome(fresh);
        missing = await go(fresh, screen, 8000);
      }
      await Promise.all([closeNotices(page), closeNotices(fresh)]);
      // The app has closed the screen because its content is gone.
      if (!isAt(page, screen)) return undefined;
      [old, now] = await Promise.all([textOf(page), textOf(fresh)]);
      const isSame = !differing(now, old) && (screen.inPages || !differing(old, now));
      if (isSame && network.isIdle()) return undefined;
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
 * Several users have the app open while others change their course at random, on networks that delay and lose requests.
 * After each round, every open screen has to show the same as a newly opened one. Returns the differences.
 */
export async function play(
  browser: Browser,
  server: Server,
  { seed, names = Object.keys(people) as Name[], goesOn, context, log = () => undefined }: Options,
) {
  const dice = diceOf(seed);
  const scene = { dice, server, ...addOthers(server) };
  const differences: string[] = [];

  const open = async (name: Name, index: number): Promise<Person> => {
    const baseURL = `http://localhost:${server.port}`;
    const page = await (await browser.newContext({ ...context, viewport, baseURL })).newPage();
    // The network has a generator of its own: how often it is used depends on timing, and must not change the other
    // choices.
    const network = await networkOf(page, diceOf(seed + 10 * index + 1));
    await page.goto('/');
    await chooseSchool(page);
    await signIn(page, people[name]);
    await page.getByRole('tab', { name: '首页' }).waitFor();
    return { name, page, network, dice: diceOf(seed + 10 * index + 2) };
  };
  const persons = await Promise.all(names.map(open));

  /** Runs a few random actions of others, while some users are offline. Returns a log. */
  const act = async () => {
    const done: string[] = [];
    const breaks: Promise<void>[] = [];
    for (let acts = dice.between(2, 8); acts > 0; acts--) {
      const kinds = dice.chance(0.2) ? actsWithoutEvents : actsWithEvents;
      const what = dice.one(Object.keys(kinds)) ?? '';
      const offline = dice.chance(0.2) ? dice.one(persons) : undefined;
      if (offline) breaks.push(offline.network.disconnect(dice.between(1000, 6000)));
      await wait(dice.between(0, 800));
      const how = await kinds[what]?.(scene)?.catch((refused: Error) => refused.message);
      if (how) done.push(`${what}: ${how}`);
    }
    await Promise.all(breaks);
    return done;
  };

  for (let round = 1; goesOn(round); round++) {
    for (const { network } of persons) network.setQuality('bad');
    const moving = persons.map((person) => {
      const isLost = !person.where || !isAt(person.page, screens[person.where] ?? { at: '', by: [] });
      return person.dice.chance(0.5) || isLost ? move(person) : undefined;
    });
    const [done] = await Promise.all([act(), ...moving]);
    for (const { network } of persons) network.setQuality('good');
    // Screens reload after a disconnection, which also brings changes without events and lost ones.
    await Promise.all(persons.map(({ network }) => network.disconnect(1000)));

    const places = persons.map(({ name, where = 'nowhere' }) => `${name} at ${where}`);
    log(`${[`Round ${round}: ${places.join(', ')}`, ...done].join('\n  ')}`);
    const check = async (person: Person) => {
      const difference = await compare(person);
      if (!difference) return;
      const text = `✗ SEED=${seed}, round ${round}, ${person.name} at ${person.where}\n  ${difference}`;
      differences.push(text);
      log(text);
      // The next round starts with a fresh page.
      person.where = undefined;
      await person.page.goto('/');
    };
    await Promise.all(persons.map(check));
  }
  for (const { page } of persons) await page.context().close();
  return differences;
}
