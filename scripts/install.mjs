// Installs what is missing, before every command of package.json: quick and silent when nothing is.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, statSync } from 'node:fs';

const stop = (sentence) => {
  console.error(sentence);
  process.exit(1);
};

if (Number(process.versions.node.split('.')[0]) < 20) {
  stop(`Orvia needs Node.js 20 or newer; this is ${process.version}. Install it from nodejs.org and try again.`);
}

const packages = (file) => (existsSync(file) ? JSON.parse(readFileSync(file, 'utf8')).packages : {});
const wanted = packages('package-lock.json');
const present = packages('node_modules/.package-lock.json');
const current = Object.keys(wanted).every(
  (path) => !path || (path in present ? present[path].integrity === wanted[path].integrity : wanted[path].optional),
);
if (!current) {
  console.log('Installing packages…');
  const how = existsSync('node_modules') ? 'install' : 'ci';
  const { status } = spawnSync('npm', [how, '--no-audit', '--no-fund', '--loglevel=error'], {
    stdio: ['ignore', 'ignore', 'inherit'],
    shell: process.platform === 'win32',
  });
  if (status !== 0)
    stop('The packages could not be installed. Check the network connection and run the command again.');
}

const changed = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0);
if (changed('app/assets/icons.json') <= changed('app/assets/icons.ts')) {
  const { status } = spawnSync(process.execPath, ['--import', 'tsx', 'scripts/icons.ts'], { stdio: 'inherit' });
  if (status !== 0) stop('The icon font could not be made.');
}
