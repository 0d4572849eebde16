// Runs all checks: types, lint and format, unit and screen tests, journeys in a browser, the Android bundle.
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findBrowser } from './browser';
import { build } from './build';
import { outcome } from './command';

type Count = {
  passed: number;
  failed: number;
  /** how many of the passed ones needed a retry */
  retried?: number;
};
/** Reports of this run, and traces of failed journeys. */
const RESULTS = mkdtempSync(join(tmpdir(), 'orvia-test-'));

type Result = Count & { output?: string };
/**
 * Runs one check and prints its line. An error thrown by the work becomes one failed check with
 * its message as output, so a broken step neither rejects nor keeps the later ones from running.
 * Output is printed only for a failure, and only the two counts that are added up at the end are
 * returned.
 */
async function step(name: string, work: () => Promise<Result>): Promise<Count> {
  const start = Date.now();
  const toFailure = ({ message }: Error): Result => ({ passed: 0, failed: 1, output: message });
  const { passed, failed, retried, output } = await work().catch(toFailure);
  if (failed) console.log(`\n${output ?? ''}`);
  const retries = retried ? ` (${retried} at the second try)` : '';
  const seconds = Math.round((Date.now() - start) / 1000);
  console.log(`${failed ? '✗' : '✓'} ${name}: ${passed} passed${retries}, ${failed} failed (${seconds} s)`);
  return { passed, failed };
}

/** A command that passes or fails as a whole. */
const check = (name: string, ...args: string[]) =>
  step(name, async () => {
    // A process ended by a signal has the status null, which counts as failed too.
    const { status, output } = await outcome(args);
    return status === 0 ? { passed: 1, failed: 0 } : { passed: 0, failed: 1, output };
  });

/** Runs tests that write a report, and reads their counts from it. A run without any passed test has failed. */
async function runTests(
  report: string,
  args: string[],
  read: (report: never) => Count,
  { env = {}, isLowPriority = false },
) {
  // `env` comes last, so a caller can override the inherited variables and the colour setting.
  const environment = { ...process.env, FORCE_COLOR: '0', ...env };
  const { status, output } = await outcome(args, { env: environment, isLowPriority });
  // A process that crashes early leaves no report. It counts as 0 and 0 here, which the next line
  // turns into a failure.
  const count = existsSync(report) ? read(JSON.parse(readFileSync(report, 'utf8')) as never) : { passed: 0, failed: 0 };
  // Catches failures that the report doesn't show: 40 passed and 0 failed with exit code 1 becomes
  // 1 failed, and so does a run with 0 passed and exit code 0. If the report has 2 failed, they
  // stay 2.
  const isBroken = !count.failed && (status !== 0 || !count.passed);
  return { ...count, ...(isBroken && { failed: 1 }), output };
}

type UnitReport = {
  numPassedTests: number;
  numFailedTests: number;
  numRuntimeErrorTestSuites: number;
  testResults: { assertionResults: { status: string; invocations: number }[] }[];
};

const unit = () =>
  step('unit and screen tests', () => {
    // RESULTS is a new folder for each run, so a report found there can't be from an earlier one.
    const report = join(RESULTS, 'unit.json');
    // Makes Node collect the garbage of earlier tests sooner.
    const memory = '--max-old-space-size=700';
    // A test file that breaks while loading has no failed tests of its own, so these files are
    // added: 2 failed tests and 1 broken file give 3. A test that passed after more than one
    // invocation counts as passed and as retried.
    return runTests(
      report,
      [memory, 'node_modules/jest/bin/jest.js', '--json', `--outputFile=${report}`, '--maxWorkers=75%'],
      ({ numPassedTests, numFailedTests, numRuntimeErrorTestSuites, testResults }: UnitReport) => ({
        passed: numPassedTests,
        failed: numFailedTests + numRuntimeErrorTestSuites,
        retried: testResults
          .flatMap(({ assertionResults }) => assertionResults)
          .filter(({ status, invocations }) => status === 'passed' && invocations > 1).length,
      }),
      // The journeys run at the same time and have shorter timeouts.
      { isLowPriority: true },
    );
  });

const journeys = () =>
  step('journeys in the browser', async () => {
    const report = join(RESULTS, 'journeys.json');
    // Flaky tests passed at a retry, so they count in both places: 20 expected, 2 flaky and 1
    // unexpected give 22 passed, 2 of them retried, and 1 failed. The reporter learns the path of
    // its file from the environment.
    return runTests(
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

/**
 * A build has no counts of its own: it passes by resolving, and its rejection becomes the failure
 * in `step`.
 */
const bundle = (name: string, platform: 'web' | 'android') =>
  step(name, async () => {
    await build(platform, `dist/${platform}`);
    return { passed: 1, failed: 0 };
  });

async function test() {
  // Both chains start at once and run side by side, while the steps within each wait for one
  // another.
  const inNode = (async () => [
    await check('types', 'node_modules/typescript/bin/tsc'),
    await check('lint and format', 'node_modules/@biomejs/biome/bin/biome', 'check'),
    await unit(),
  ])();
  const inBrowser = (async () => {
    const app = await bundle('browser bundle', 'web');
    // Without a browser bundle the journeys aren't tried but count as failed, so a broken web
    // build adds 2 failures. The Android bundle is built in either case.
    return [app, app.failed ? { passed: 0, failed: 1 } : await journeys(), await bundle('Android bundle', 'android')];
  })();
  const counts = (await Promise.all([inNode, inBrowser])).flat();
  const total = (kind: 'passed' | 'failed') => counts.reduce((sum, count) => sum + count[kind], 0);
  // After a failure the folder stays, because the traces in it are needed to find the cause.
  if (!total('failed')) rmSync(RESULTS, { recursive: true });
  console.log(`\n${total('passed')} passed, ${total('failed')} failed`);
  process.exitCode = total('failed') ? 1 : 0;
}

void test();
