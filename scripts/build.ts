import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { resolve } from 'node:path';
import { gzipSync } from 'node:zlib';
import { outcome } from './command';
import { buildPages } from './portrait';

const SOURCES = [
  'app',
  'portrait',
  'public/index.html',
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

const SCRIPTS = '/_expo/static/js/';

/** Each module begins a line, and so does the call that starts the app. */
function linesOf(script: string) {
  if (!/^__d\(/m.test(script)) throw new Error('A script of the built app has no line that begins a module');
  return script.split(/^(?=__[dr]\()/m);
}

/** The number of a module, and those of what it needs: they stand behind its code. */
const numbersOf = (module: string) => module.slice(module.lastIndexOf('},')).match(/\b\d+\b/g) ?? [];

/** Finds the tag of a script in the built page. Without it the app would start slowly, or not at all. */
function findScript(html: string, tag: RegExp) {
  const found = html.match(tag);
  if (!found) throw new Error(`The built page has no script like ${tag}`);
  return found;
}

/**
 * What several of the files that come later share would come with every start. Here each of them brings it along: of two
 * definitions of a module the first one holds.
 */
function unburdenStart(folder: string) {
  const page = `${folder}/index.html`;
  const html = readFileSync(page, 'utf8');
  const [tag, name = '', digest = ''] = findScript(html, /<script src="([^"]+\/__common-(\w+)\.js)" defer><\/script>/);
  const shared = new Map(linesOf(readFileSync(folder + name, 'utf8')).map((module) => [numbersOf(module)[0], module]));
  rmSync(folder + name);
  // Browsers keep these files for good, and their names don't tell when the shared part changes: the folder's does.
  const scripts = `${folder}${SCRIPTS}web`;
  const move = (text: string) => text.replaceAll(`${SCRIPTS}web/`, `${SCRIPTS}${digest}/`);
  for (const file of readdirSync(scripts)) {
    const script = readFileSync(`${scripts}/${file}`, 'utf8');
    const brought = new Set<string>();
    const bring = (module: string) => {
      for (const number of numbersOf(module)) {
        const needed = shared.get(number);
        if (!needed || brought.has(needed)) continue;
        brought.add(needed);
        bring(needed);
      }
    };
    if (!html.includes(file)) linesOf(script).forEach(bring);
    writeFileSync(`${scripts}/${file}`, move([...brought, script].join('\n')));
  }
  writeFileSync(page, move(html.replace(tag, '')));
  renameSync(scripts, `${folder}${SCRIPTS}${digest}`);
}

const PARTS = 3;

/** Browsers read several scripts side by side, and one large one from end to end. They still run in their order. */
function splitStart(folder: string) {
  const page = `${folder}/index.html`;
  const html = readFileSync(page, 'utf8');
  const [tag, name = ''] = findScript(html, /<script src="([^"]+\/index-[^"]+)" defer><\/script>/);
  const script = readFileSync(folder + name, 'utf8');
  const parts = Array.from({ length: PARTS }, () => '');
  let read = 0;
  for (const module of linesOf(script)) {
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

const integrity = (script: string) => `sha256-${createHash('sha256').update(readFileSync(script)).digest('base64')}`;

/**
 * A line that is cut may leave part of a file, which browsers would run, and keep. The page says how each one has to be:
 * those of the start in their tags, those that come later in a table for `wholeScripts.web.ts`.
 */
function sealScripts(folder: string) {
  const page = `${folder}/index.html`;
  const later: Record<string, string> = {};
  let html = readFileSync(page, 'utf8');
  for (const file of readdirSync(folder + SCRIPTS, { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.js')) continue;
    const digest = integrity(folder + SCRIPTS + file);
    const source = `src="${SCRIPTS}${file}"`;
    if (html.includes(source)) html = html.replace(source, `${source} integrity="${digest}"`);
    else later[SCRIPTS + file] = digest;
  }
  writeFileSync(page, html.replace('</body>', `<script>laterScripts=${JSON.stringify(later)}</script></body>`));
}

/** Compressed once here, instead of anew for everybody who starts the app. */
function packScripts(folder: string) {
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (name.endsWith('.js'))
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
    if (project === '.') {
      unburdenStart(folder);
      splitStart(folder);
      sealScripts(folder);
    }
    packScripts(folder + SCRIPTS);
  }
  writeFileSync(stamp, wanted);
}
