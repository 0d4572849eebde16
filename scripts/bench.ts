// How large the app is and how fast it starts, beside an empty app on the same libraries. Ratios travel between machines.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { chromium, devices } from '@playwright/test';
import { startSchool } from '../school/server';
import { findBrowser } from './browser';
import { build } from './build';

const RUNS = 9;
const apps = {
  Orvia: { project: '.', ready: '同意' },
  empty: { project: 'test/bench/empty', ready: 'Ready' },
};
type App = keyof typeof apps;
const folder = (app: App, platform: string) => `dist/bench/${app}-${platform}`;

/** Bytes of the script that a start loads. */
function scriptOf(app: App, platform: 'web' | 'android') {
  const scripts = join(folder(app, platform), '_expo/static/js', platform);
  const files = readdirSync(scripts).map((name) => readFileSync(join(scripts, name)));
  const bytes = Buffer.concat(files);
  return { raw: bytes.length, zipped: gzipSync(bytes).length };
}

/** Milliseconds from opening the address to the first screen that can be used; the middle one of several runs. */
async function startTime(app: App, slower: number) {
  const server = await startSchool({ app: folder(app, 'web') });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const times: number[] = [];
  for (let run = 0; run < RUNS; run++) {
    const context = await browser.newContext({ ...devices['Pixel 7'], deviceScaleFactor: 1 });
    const page = await context.newPage();
    await (await context.newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: slower });
    const start = performance.now();
    await page.goto(`http://localhost:${server.port}/`, { waitUntil: 'commit' });
    await page.getByText(apps[app].ready, { exact: true }).first().waitFor();
    times.push(performance.now() - start);
    await context.close();
  }
  await browser.close();
  await server.close();
  return times.sort((a, b) => a - b)[Math.floor(RUNS / 2)] ?? 0;
}

function row(what: string, measured: Record<App, number>, unit: string) {
  const { Orvia, empty } = measured;
  console.log(
    `${what.padEnd(34)} ${Orvia.toFixed(0).padStart(6)} ${empty.toFixed(0).padStart(6)} ${unit}  × ${(Orvia / empty).toFixed(2)}`,
  );
}
const both = async (measure: (app: App) => number | Promise<number>) => ({
  Orvia: await measure('Orvia'),
  empty: await measure('empty'),
});

async function bench() {
  for (const app of ['Orvia', 'empty'] as const) {
    for (const platform of ['web', 'android'] as const) await build(platform, folder(app, platform), apps[app].project);
  }
  console.log(`${''.padEnd(34)}  Orvia  empty`);
  row('Browser script', await both((app) => scriptOf(app, 'web').raw / 1024), 'KB');
  row('Browser script, compressed', await both((app) => scriptOf(app, 'web').zipped / 1024), 'KB');
  row('Android bytecode', await both((app) => scriptOf(app, 'android').raw / 1024), 'KB');
  row('First screen in the browser', await both((app) => startTime(app, 1)), 'ms');
  row('The same on a four times slower CPU', await both((app) => startTime(app, 4)), 'ms');
}

void bench();
