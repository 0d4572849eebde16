/*
 * Finds a browser for the tests, and as root tries to install one with apt-get if there is none. A
 * failed installation shows only in the second search of the PATH, which then ends in an error.
 */
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';

const NAMES = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath() {
  const folders = String(process.env.PATH).split(delimiter);
  // Names count before folders: `chromium-headless-shell` in the last folder wins over `chromium`
  // in the first.
  return NAMES.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync);
}

/** The browser for the tests: the one named by CHROMIUM, else the first on the PATH, else a newly installed one. */
export function findBrowser() {
  const { CHROMIUM } = process.env;
  if (CHROMIUM && !existsSync(CHROMIUM)) throw new Error(`CHROMIUM is set to ${CHROMIUM}, which does not exist.`);
  const found = CHROMIUM || onPath();
  if (found) return found;
  // On Windows `getuid` doesn't exist, so the comparison fails; without apt-get the status is
  // null.
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing a browser for the tests…');
    spawnSync('apt-get', ['update'], { stdio: 'ignore' });
    const install = [
      'install',
      '-y',
      '--no-install-recommends',
      'chromium',
      'chromium-headless-shell',
      'fonts-wqy-microhei',
    ];
    spawnSync('apt-get', install, { stdio: 'ignore' });
  }
  const installed = onPath();
  if (!installed) throw new Error('The tests need a browser: install Chromium, or set CHROMIUM to the path of one.');
  return installed;
}
