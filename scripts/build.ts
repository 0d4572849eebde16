import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import { outcome } from './command';
import { buildPages } from './portrait';

const SOURCES = [
  'app',
  'portrait',
  'scripts/build.ts',
  'scripts/portrait.js',
  'index.ts',
  'app.json',
  'metro.config.js',
  'package-lock.json',
  '.env',
];

function digest(path: string, hash: ReturnType<typeof createHash>) {
  if (!existsSync(path) || path.endsWith('.expo')) return;
  if (statSync(path).isDirectory()) for (const name of readdirSync(path).sort()) digest(`${path}/${name}`, hash);
  else if (!/\.test\.tsx?$/.test(path)) hash.update(path).update(readFileSync(path));
}

const PARTS = 3;

/** Browsers read several scripts side by side, and one large one from end to end. They still run in their order. */
function splitStart(folder: string) {
  const page = `${folder}/index.html`;
  const html = readFileSync(page, 'utf8');
  const [tag = '', name = ''] = html.match(/<script src="([^"]+\/index-[^"]+)" defer><\/script>/) ?? [];
  const script = readFileSync(folder + name, 'utf8');
  const parts = Array.from({ length: PARTS }, () => '');
  let read = 0;
  // Each module begins a line, and so does the call that starts the app.
  for (const module of script.split(/^(?=__[dr]\()/m)) {
    parts[Math.floor((read / script.length) * PARTS)] += module;
    read += module.length;
  }
  const tags = parts.map((part, index) => {
    // Browsers keep them for good: cut another way, they need other names.
    const partName = name.replace('index-', `index-${index + 1}of${PARTS}-`);
    writeFileSync(folder + partName, part);
    return tag.replace(name, partName);
  });
  rmSync(folder + name);
  writeFileSync(page, html.replace(tag, tags.join('')));
}

/** Compressed once here, instead of anew for everybody who starts the app. */
function packScripts(folder: string) {
  for (const name of readdirSync(folder)) {
    writeFileSync(`${folder}/${name}.gz`, gzipSync(readFileSync(`${folder}/${name}`), { level: 9 }));
  }
}

/** Builds the app of a project into `folder`, unless it holds a build of these very sources already. */
export async function build(platform: 'web' | 'android', folder: string, project = '.') {
  const hash = createHash('sha1');
  for (const source of project === '.' ? SOURCES : [project, 'package-lock.json']) digest(source, hash);
  for (const [name, value] of Object.entries(process.env)) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${value}`);
  }
  const wanted = hash.digest('hex');
  const stamp = `${folder}/build.txt`;
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === wanted) return;

  if (project === '.') await buildPages();
  const cli = resolve('node_modules/expo/bin/cli');
  const { status, output } = await outcome([cli, 'export', '--platform', platform, '--output-dir', resolve(folder)], {
    cwd: project,
    env: { ...process.env, CI: '1', EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' },
  });
  if (status !== 0) throw new Error(`The app could not be built for ${platform}:\n${output}`);
  if (platform === 'web') {
    // The empty app of the benchmark stays as its tools make it: it is what we compare with.
    if (project === '.') splitStart(folder);
    packScripts(`${folder}/_expo/static/js/web`);
  }
  writeFileSync(stamp, wanted);
}
