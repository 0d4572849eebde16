// Runs before every command of package.json, and installs missing packages. Quick and silent if there are none.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, statSync } from 'node:fs';

const stop = (message) => {
  console.error(message);
  process.exit(1);
};

const [major, minor] = process.versions.node.split('.').map(Number);
// So 20.18 and 19.9 stop here, while 20.19 and 22.0 go on.
if (major < 20 || (major === 20 && minor < 19)) {
  stop(`Orvia needs Node.js 20.19 or newer; this is ${process.version}. Install it from nodejs.org and try again.`);
}

/**
 * A missing file counts as a list without packages, so without node_modules each required package
 * is found missing.
 */
const packages = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
const locked = packages('package-lock.json');
const installed = packages('node_modules/.package-lock.json');
/**
 * The empty path stands for the project itself. An installed package must match the locked
 * integrity, and one that isn't installed is accepted only if it is optional, such as a binary for
 * another platform.
 */
const isCurrent = Object.keys(locked).every(
  (path) => !path || (path in installed ? installed[path].integrity === locked[path].integrity : locked[path].optional),
);
/**
 * Only stderr is kept, for the checks and messages below. On Windows npm is a script, which needs
 * a shell to start.
 */
const npm = (...args) =>
  spawnSync('npm', args, {
    stdio: ['ignore', 'ignore', 'pipe'],
    encoding: 'utf8',
    shell: process.platform === 'win32',
  });
if (!isCurrent) {
  console.log('Installing packages…');
  // Without a network, an installation would try for minutes.
  const { stderr: unreachable } = npm('ping', '--fetch-retries=0', '--fetch-timeout=20000');
  // Only network errors stop here. If the ping fails for another reason, the installation is still
  // tried.
  if (/ENOTFOUND|EAI_AGAIN|ECONN|TIMEDOUT|TIMEOUT|UNREACH/.test(unreachable)) {
    stop('The packages could not be installed. Check the network connection and run the command again.');
  }
  const { status, stderr } = npm(existsSync('node_modules') ? 'install' : 'ci');
  if (status !== 0) stop(`${stderr}The packages could not be installed: npm says why above.`);
}

/**
 * A missing file has time 0, so without icons.json the font is made. Equal times make it again
 * too.
 */
const changedAt = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
if (changedAt('app/assets/icons.json') <= changedAt('app/assets/icons.ts')) {
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', 'scripts/icons.ts'], { stdio: 'inherit' });
  if (status !== 0) stop('The icon font could not be made.');
}
