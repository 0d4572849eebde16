// Measures the app's size and speed against an empty app on the same libraries: the ratios are comparable between
// machines.
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { chromium, devices, type Page } from '@playwright/test';
import { startSchool } from '../school/server';
import { measureTree } from '../test/bench/largeTree';
import { measureClass } from '../test/bench/liveClass';
import { measureList } from '../test/bench/longList';
import { measureTyping } from '../test/bench/longNote';
import { measureOpenings } from '../test/bench/openings';
import { measureReturn } from '../test/bench/returning';
import { waitForText } from '../test/bench/teacher';
import { findBrowser } from './browser';
import { build } from './build';
import { stop } from './command';

const RUNS = 9;
const ROUNDS = 5;
const apps = {
  Orvia: { project: '.', ready: '同意' },
  empty: { project: 'test/bench/empty', ready: 'Ready' },
};
type App = keyof typeof apps;
const folder = (app: App, platform: string) => `dist/bench/${app}-${platform}`;

/** Kilobytes of the scripts that the browser loads at the start: those that the page names. */
function scriptSize(app: App, suffix = '') {
  const page = readFileSync(join(folder(app, 'web'), 'index.html'), 'utf8');
  const sizes = [...page.matchAll(/<script src="([^"]+)"/g)].map(
    ([, name]) => statSync(join(folder(app, 'web'), name + suffix)).size,
  );
  return sizes.reduce((sum, size) => sum + size, 0) / 1024;
}

function bytecodeSize(app: App) {
  const scripts = join(folder(app, 'android'), '_expo/static/js/android');
  return readdirSync(scripts).reduce((sum, name) => sum + statSync(join(scripts, name)).size, 0) / 1024;
}

/** Milliseconds from opening the address to the first usable screen; the median of several runs. */
async function startTime(app: App, cpuSlowdown: number) {
  const server = await startSchool({ app: folder(app, 'web') });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const times: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    const context = await browser.newContext({ ...devices['Pixel 7'], deviceScaleFactor: 1 });
    const page = await context.newPage();
    await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: cpuSlowdown });
    const start = performance.now();
    await page.goto(`http://localhost:${server.port}/`, { waitUntil: 'commit' });
    await waitForText(page, apps[app].ready);
    times.push(performance.now() - start);
    await context.close();
  }
  await browser.close();
  await server.close();
  return times.sort((a, b) => a - b)[Math.floor(RUNS / 2)] ?? 0;
}

type Pair = readonly [number, number];

const head = (ours: string, other: string) =>
  console.log(`\n${''.padEnd(34)} ${ours.padStart(6)} ${other.padStart(6)}`);
function row(what: string, [ours, other]: Pair, unit: string) {
  const numbers = [ours, other].map((number) => number.toFixed(0).padStart(6)).join(' ');
  console.log(`${what.padEnd(34)} ${numbers} ${unit}  × ${(ours / other).toFixed(2)}`);
}
const both = async (measure: (app: App) => number | Promise<number>): Promise<Pair> => [
  await measure('Orvia'),
  await measure('empty'),
];

type Open = (cpuSlowdown?: number) => Promise<Page>;
type Server = Awaited<ReturnType<typeof startSchool>>;

/** Runs a measurement with a school of its own; `open` opens the app in a new browser context. */
async function withSchool<Result>(run: (open: Open, server: Server) => Promise<Result>) {
  const server = await startSchool({ app: folder('Orvia', 'web') });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const baseURL = `http://localhost:${server.port}`;
  const open: Open = async (cpuSlowdown = 1) => {
    const context = await browser.newContext({ ...devices['Pixel 7'], deviceScaleFactor: 1, baseURL });
    const page = await context.newPage();
    await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: cpuSlowdown });
    return page;
  };
  const result = await run(open, server);
  await browser.close();
  await server.close();
  return result;
}

/** Lists of 2,000 courses and resources against lists of 200, on a slower CPU. */
const longLists = (cpuSlowdown: number) =>
  withSchool(async (open) => {
    const measure = async <Times>(times: (page: Page, count: number) => Promise<Times>, count: number) => {
      const page = await open(cpuSlowdown);
      return times(page, count).finally(() => page.close());
    };
    const [many, few] = [await measure(measureList, 2000), await measure(measureList, 200)];
    const [large, small] = [await measure(measureTree, 2000), await measure(measureTree, 200)];
    row('A filter changes', [many.filter, few.filter], 'ms');
    row('A slow frame while scrolling', [many.frame, few.frame], 'ms');
    row('A course opens with its resources', [large.opening, small.opening], 'ms');
    row('A slow frame while scrolling them', [large.frame, small.frame], 'ms');
  });

/** Typing in a long note against one of a single page, on a slower CPU. */
const longNotes = (cpuSlowdown: number) =>
  withSchool(async (open, server) => {
    const measure = async (pages: number) => {
      const page = await open(cpuSlowdown);
      return measureTyping(server, page, pages).finally(() => page.close());
    };
    const one = await measure(1);
    for (const pages of [5, 50]) row(`A letter in a note of ${pages} pages`, [await measure(pages), one], 'ms');
  });

/** Frame times in a live class of 200 students against one of two, on a slower CPU. */
async function liveClass(cpuSlowdown: number) {
  const measure = (students: number) =>
    withSchool(async (open, server) =>
      measureClass(server, await open(cpuSlowdown), await open(cpuSlowdown), students),
    );
  const [many, few] = [await measure(200), await measure(2)];
  for (const [what, frame] of Object.entries(many)) row(`Slow frame, ${what}`, [frame, few[what] ?? 0], 'ms');
}

/** For a signed-in user: the time to the course list against the empty app's start, and the slowest screen. */
const signedIn = () =>
  withSchool(async (open) => {
    // Alternating, since the speed of a machine varies over time.
    const rounds: Pair[] = [];
    while (rounds.length < ROUNDS) {
      const page = await open();
      const time = await measureReturn(page);
      await page.context().close();
      rounds.push([time, await startTime('empty', 1)]);
    }
    const byRatio = rounds.sort(([oursA, emptyA], [oursB, emptyB]) => oursA / emptyA - oursB / emptyB);
    row('Signed in, to the filled courses', byRatio[Math.floor(ROUNDS / 2)] as Pair, 'ms');
    const { list, others } = await measureOpenings(await open());
    const [slowest] = others;
    head('slowest', 'courses');
    if (slowest) row(`A screen opens (${slowest.name})`, [slowest.time, list], 'ms');
  });

async function bench() {
  for (const app of ['Orvia', 'empty'] as const) {
    for (const platform of ['web', 'android'] as const) await build(platform, folder(app, platform), apps[app].project);
  }
  head('Orvia', 'empty');
  row('Browser script', await both((app) => scriptSize(app)), 'KB');
  row('Browser script, compressed', await both((app) => scriptSize(app, '.gz')), 'KB');
  row('Android bytecode', await both(bytecodeSize), 'KB');
  row('First screen in the browser', await both((app) => startTime(app, 1)), 'ms');
  row('The same on a four times slower CPU', await both((app) => startTime(app, 4)), 'ms');
  await signedIn();
  head('2,000', '200');
  await longLists(4);
  head('long', 'a page');
  await longNotes(4);
  head('200', '2');
  await liveClass(4);
}

bench().catch(stop);
