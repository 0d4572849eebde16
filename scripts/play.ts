// Uses the app at random for a few minutes, and reports screens that show something else than the server has.
import { chromium, devices } from '@playwright/test';
import { startSchool } from '../school/server';
import { play } from '../test/play/play';
import { findBrowser } from './browser';
import { build } from './build';
import { stop } from './command';

const MINUTES = 5;
const folder = process.env.ORVIA_BUILD || 'dist/web';

async function start() {
  // SEED=0 is kept, because the text "0" is truthy. The seed is printed before the build, so that
  // a run that breaks off can be repeated as well.
  const seed = Number(process.env.SEED || Math.floor(Math.random() * 1_000_000));
  console.log(`SEED=${seed}`);
  await build('web', folder);
  const server = await startSchool({ app: folder });
  const browser = await chromium.launch({ executablePath: findBrowser() });
  // Counted from here, after the build and the browser's start, so playing gets the full 5 ×
  // 60,000 = 300,000 ms.
  const end = Date.now() + MINUTES * 60_000;
  const context = { ...devices['Pixel 7'], deviceScaleFactor: 1, locale: 'zh-CN', timezoneId: 'Asia/Shanghai' };
  const differences = await play(browser, server, { seed, goesOn: () => Date.now() < end, context, log: console.log });
  await browser.close();
  await server.close();
  console.log(`\n${differences.length} differences with SEED=${seed}`);
  // Sets only the code and lets the process end by itself: one difference is enough for 1.
  process.exitCode = differences.length ? 1 : 0;
}

start().catch(stop);
