// Everything that must hold: types, lint and format, unit and screen tests, journeys in a browser, the Android bundle.
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findBrowser } from './browser';
import { build } from './build';
import { outcome } from './command';

type Count = {
  passed: number;
  failed: number;
  /** of the passed ones, those that needed a second try */
  retried?: number;
};
/** Of this run alone: reports, and traces of journeys that failed. */
const RESULTS = mkdtempSync(join(tmpdir(), 'orvia-test-'));

type Result = Count & { output?: string };
async function step(name: string, work: () => Promise<Result>): Promise<Count> {
  const start = Date.now();
  const broken = ({ message }: Error): Result => ({ passed: 0, failed: 1, output: message });
  const { passed, failed, retried, output } = await work().catch(broken);
  if (failed) console.log(`\n${output ?? ''}`);
  const second = retried ? ` (${retried} at the second try)` : '';
  const seconds = Math.round((Date.now() - start) / 1000);
  console.log(`${failed ? '✗' : '✓'} ${name}: ${passed} passed${second}, ${failed} failed (${seconds} s)`);
  return { passed, failed };
}

/** A command that either holds as a whole or does not. */
const whole = (name: string, ...args: string[]) =>
  step(name, async () => {
    const { status, output } = await outcome(args);
    return status === 0 ? { passed: 1, failed: 0 } : { passed: 0, failed: 1, output };
  });

/** Runs tests that leave a report of what they counted. A run that counted nothing has failed. */
async function counted(report: string, args: string[], read: (report: never) => Count, { env = {}, givesWay = false }) {
  const { status, output } = await outcome(args, { env: { ...process.env, FORCE_COLOR: '0', ...env }, givesWay });
  const count = existsSync(report) ? read(JSON.parse(readFileSync(report, 'utf8')) as never) : { passed: 0, failed: 0 };
  const broken = !count.failed && (status !== 0 || !count.passed);
  return { ...count, ...(broken && { failed: 1 }), output };
}

type UnitReport = {
  numPassedTests: number;
  numFailedTests: number;
  numRuntimeErrorTestSuites: number;
  testResults: { assertionResults: { status: string; invocations: number }[] }[];
};

const unit = () =>
  step('unit and screen tests', () => {
    const report = join(RESULTS, 'unit.json');
    // What earlier tests held is given back sooner.
    const memory = '--max-old-space-size=700';
    return counted(
      report,
      [memory, 'node_modules/jest/bin/jest.js', '--json', `--outputFile=${report}`, '--maxWorkers=75%'],
      ({ numPassedTests, numFailedTests, numRuntimeErrorTestSuites, testResults }: UnitReport) => ({
        passed: numPassedTests,
        failed: numFailedTests + numRuntimeErrorTestSuites,
        retried: testResults
          .flatMap(({ assertionResults }) => assertionResults)
          .filter(({ status, invocations }) => status === 'passed' && invocations > 1).length,
      }),
      // The journeys come first, which can't wait as long. These take what is left, and all of it after them.
      { givesWay: true },
    );
  });

const journeys = () =>
  step('journeys in the browser', async () => {
    const report = join(RESULTS, 'journeys.json');
    return counted(
      report,
      ['node_modules/@playwright/test/cli.js', 'test', '--reporter=line,json', `--output=${RESULTS}/journeys`],
      ({ stats }: { stats: { expected: number; unexpected: number; flaky: number } }) => ({
        passed: stats.expected + stats.flaky,
        failed: stats.unexpected,
        retried: stats.flaky,
      }),
      { env: { PLAYWRIGHT_JSON_OUTPUT_NAME: report, CHROMIUM: findBrowser() } },
    );
  });

const bundle = (name: string, platform: 'web' | 'android') =>
  step(name, async () => {
    await build(platform, `dist/${platform}`);
    return { passed: 1, failed: 0 };
  });

async function test() {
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
  const total = (kind: 'passed' | 'failed') => counts.reduce((sum, count) => sum + count[kind], 0);
  if (!total('failed')) rmSync(RESULTS, { recursive: true });
  console.log(`\n${total('passed')} passed, ${total('failed')} failed`);
  process.exitCode = total('failed') ? 1 : 0;
}

void test();
