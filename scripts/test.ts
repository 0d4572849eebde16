// Everything that must hold: types, lint and format, unit and screen tests, journeys in a browser, the Android bundle.
import { spawn } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { build } from './build';

type Count = { passed: number; failed: number };
const REPORTS = 'test-results/reports';

function run(script: string, args: string[], env: Record<string, string> = {}) {
  const child = spawn(process.execPath, [script, ...args], { env: { ...process.env, ...env } });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
  return new Promise<{ status: number | null; output: string }>((resolve) =>
    child.on('close', (status) => resolve({ status, output })),
  );
}

async function step(name: string, work: () => Promise<Count & { output?: string }>): Promise<Count> {
  const start = Date.now();
  const { passed, failed, output } = await work().catch((error) => ({ passed: 0, failed: 1, output: String(error) }));
  if (failed) console.log(`\n${output ?? ''}`);
  console.log(
    `${failed ? '✗' : '✓'} ${name}: ${passed} passed, ${failed} failed (${Math.round((Date.now() - start) / 1000)} s)`,
  );
  return { passed, failed };
}

/** A command that either holds as a whole or does not. */
const whole = (name: string, script: string, ...args: string[]) =>
  step(name, async () => {
    const { status, output } = await run(script, args);
    return status === 0 ? { passed: 1, failed: 0 } : { passed: 0, failed: 1, output };
  });

/** A test runner that writes what it counted into a file. A run that counted nothing has failed. */
const counted = (
  name: string,
  script: string,
  args: string[],
  env: Record<string, string>,
  read: (report: never) => Count,
) =>
  step(name, async () => {
    const { status, output } = await run(script, args, env);
    const count = read(JSON.parse(readFileSync(`${REPORTS}/${name}.json`, 'utf8')) as never);
    const broken = (status !== 0 && !count.failed) || !count.passed;
    return { ...count, failed: count.failed + (broken ? 1 : 0), output };
  });

const bundle = (name: string, platform: 'web' | 'android') =>
  step(name, async () => {
    await build(platform, `dist/${platform}`);
    return { passed: 1, failed: 0 };
  });

const unit = () =>
  counted(
    'unit and screen tests',
    'node_modules/jest/bin/jest.js',
    ['--json', `--outputFile=${REPORTS}/unit and screen tests.json`, '--maxWorkers=4'],
    {},
    ({ numPassedTests, numFailedTests, numRuntimeErrorTestSuites }: Record<string, number>) => ({
      passed: numPassedTests ?? 0,
      failed: (numFailedTests ?? 0) + (numRuntimeErrorTestSuites ?? 0),
    }),
  );

const journeys = () =>
  counted(
    'journeys in the browser',
    'node_modules/@playwright/test/cli.js',
    ['test', '--reporter=line,json'],
    { PLAYWRIGHT_JSON_OUTPUT_NAME: `${REPORTS}/journeys in the browser.json`, FORCE_COLOR: '0' },
    ({ stats }: { stats: { expected: number; unexpected: number; flaky: number } }) => ({
      passed: stats.expected + stats.flaky,
      failed: stats.unexpected,
    }),
  );

async function test() {
  rmSync(REPORTS, { recursive: true, force: true });
  mkdirSync(REPORTS, { recursive: true });
  const beside = (async () => [
    await whole('types', 'node_modules/typescript/bin/tsc'),
    await whole('lint and format', 'node_modules/@biomejs/biome/bin/biome', 'check'),
    await unit(),
  ])();
  const inBrowser = (async () => {
    const app = await bundle('browser bundle', 'web');
    return [app, app.failed ? { passed: 0, failed: 1 } : await journeys(), await bundle('Android bundle', 'android')];
  })();
  const counts = (await Promise.all([beside, inBrowser])).flat();
  const total = (kind: keyof Count) => counts.reduce((sum, count) => sum + count[kind], 0);
  console.log(`\n${total('passed')} passed, ${total('failed')} failed`);
  process.exitCode = total('failed') ? 1 : 0;
}

void test();
