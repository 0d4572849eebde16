// Installs what is missing, before every command of package.json: quick and silent when nothing is.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, statSync } from 'node:fs';

const stop = (sentence) => {
  console.error(sentence);
  process.exit(1);
};

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  stop(`Orvia needs Node.js 20.19 or newer; this is ${process.version}. Install it from nodejs.org and try again.`);
}

const packages = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
const wanted = packages('package-lock.json');
const present = packages('node_modules/.package-lock.json');
const current = Object.keys(wanted).every(
  (path) => !path || (path in present ? present[path].integrity === wanted[path].integrity : wanted[path].optional),
);
const npm = (...args) =>
  spawnSync('npm', args, {
    stdio: ['ignore', 'ignore', 'pipe'],
    encoding: 'utf8',
    shell: process.platform === 'win32',
  });
if (!current) {
  console.log('Installing packages…');
  // Without a network, an installation would try for minutes.
  const { stderr: unreachable } = npm('ping', '--fetch-retries=0', '--fetch-timeout=20000');
  if (/ENOTFOUND|EAI_AGAIN|ECONN|TIMEDOUT|TIMEOUT|UNREACH/.test(unreachable)) {
    stop('The packages could not be installed. Check the network connection and run the command again.');
  }
  const { status, stderr } = npm(existsSync('node_modules') ? 'install' : 'ci');
  if (status !== 0) stop(`${stderr}The packages could not be installed: npm says why above.`);
}

const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
if (changed('app/assets/icons.json') <= changed('app/assets/icons.ts')) {
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', 'scripts/icons.ts'], { stdio: 'inherit' });
  if (status !== 0) stop('The icon font could not be made.');
}
