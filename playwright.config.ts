import { defineConfig, devices } from '@playwright/test';
import { findBrowser } from './scripts/browser';

export default defineConfig({
  testDir: 'test/journeys',
  testMatch: '*.spec.ts',
  fullyParallel: true,
  // More than this makes the whole run slower, even on eight cores.
  workers: 4,
  // A busy machine takes several times as long.
  timeout: 90_000,
  // As for the other tests: what needed a second try is reported, and fails nobody's run.
  retries: 1,
  expect: { timeout: 30_000 },
  outputDir: 'test-results',
  use: {
    ...devices['Pixel 7'],
    deviceScaleFactor: 1,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findBrowser() },
  },
});
