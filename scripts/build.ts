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
  'app.config.js',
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

/** Splits a bundle into its modules and the call that starts the app: each of them begins a line. */
function modulesOf(script: string) {
  if (!/^__d\(/m.test(script)) throw new Error('A script of the built app has no line that begins a module');
  return script.split(/^(?=__[dr]\()/m);
}

/** The id of a module, followed by those of its dependencies: the bundler writes them behind the code. */
const idsOf = (module: string) => module.slice(module.lastIndexOf('},')).match(/\b\d+\b/g) ?? [];

/** Finds the tag of a script in the built page, and throws if the bundler no longer writes it like that. */
function findScript(html: string, tag: RegExp) {
  const found = html.match(tag);
  if (!found) throw new Error(`The built page has no script like ${tag}`);
  return found;
}

/**
 * The bundler puts modules that several lazy bundles share into one that every start loads. This copies them into each
 * lazy bundle instead: if a module is defined twice, the first definition counts.
 */
function inlineSharedModules(folder: string) {
  const page = `${folder}/index.html`;
  const html = readFileSync(page, 'utf8');
  const [tag, name = '', digest = ''] = findScript(html, /<script src="([^"]+\/__common-(\w+)\.js)" defer><\/script>/);
  const shared = new Map(modulesOf(readFileSync(folder + name, 'utf8')).map((module) => [idsOf(module)[0], module]));
  rmSync(folder + name);
  // Browsers cache these files for good. Their names don't depend on the shared modules, so the folder gets that hash.
  const scripts = `${folder}${SCRIPTS}web`;
  const move = (text: string) => text.replaceAll(`${SCRIPTS}web/`, `${SCRIPTS}${digest}/`);
  for (const file of readdirSync(scripts)) {
    const script = readFileSync(`${scripts}/${file}`, 'utf8');
    const added = new Set<string>();
    const addShared = (module: string) => {
      for (const id of idsOf(module)) {
        const dependency = shared.get(id);
        if (!dependency || added.has(dependency)) continue;
        added.add(dependency);
        addShared(dependency);
      }
    };
    if (!html.includes(file)) modulesOf(script).forEach(addShared);
    writeFileSync(`${scripts}/${file}`, move([...added, script].join('\n')));
  }
  writeFileSync(page, move(html.replace(tag, '')));
  renameSync(scripts, `${folder}${SCRIPTS}${digest}`);
}

const PARTS = 3;

/** Splits the main bundle: browsers parse several scripts in parallel, and still run them in order. */
function splitStart(folder: string) {
  const page = `${folder}/index.html`;
  const html = readFileSync(page, 'utf8');
  const [tag, name = ''] = findScript(html, /<script src="([^"]+\/index-[^"]+)" defer><\/script>/);
  const script = readFileSync(folder + name, 'utf8');
  const parts = Array.from({ length: PARTS }, () => '');
  let offset = 0;
  for (const module of modulesOf(script)) {
    parts[Math.floor((offset / script.length) * PARTS)] += module;
    offset += module.length;
  }
  const tags = parts.map((part, index) => {
    // Browsers cache them for good: a split into another number of parts needs other names.
    const partName = name.replace('index-', `index-${index + 1}of${PARTS}-`);
    writeFileSync(folder + partName, part);
    return tag.replace(name, partName);
  });
  rmSync(folder + name);
  writeFileSync(page, html.replace(tag, tags.join('')));
}

const integrity = (script: string) => `sha256-${createHash('sha256').update(readFileSync(script)).digest('base64')}`;

/**
 * A broken connection may leave part of a file, which browsers would run and cache. So the page contains the integrity
 * hashes: of the first scripts in their tags, of the lazy ones in a table for `scriptLoader.web.ts`.
 */
function addIntegrity(folder: string) {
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

/** Compresses the scripts at build time, not at each request. */
function compressScripts(folder: string) {
  for (const name of readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
    if (name.endsWith('.js'))
      writeFileSync(`${folder}/${name}.gz`, gzipSync(readFileSync(`${folder}/${name}`), { level: 9 }));
  }
}

/** Builds the app of a project into `folder`, unless the build there is up to date. */
export async function build(platform: 'web' | 'android', folder: string, project = '.') {
  const hash = createHash('sha1');
  for (const source of project === '.' ? SOURCES : [project, 'package-lock.json']) digest(source, hash);
  for (const [name, value] of Object.entries(process.env)) {
    if (name.startsWith('EXPO_PUBLIC_')) hash.update(`${name}=${value}`);
  }
  const current = hash.digest('hex');
  const stamp = `${folder}/build.txt`;
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === current) return;

  if (project === '.') await buildPages();
  const cli = resolve('node_modules/expo/bin/cli');
  const { status, output } = await outcome([cli, 'export', '--platform', platform, '--output-dir', resolve(folder)], {
    cwd: project,
    env: { ...process.env, CI: '1', EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' },
  });
  if (status !== 0) throw new Error(`The app could not be built for ${platform}:\n${output}`);
  if (platform === 'web') {
    // The empty app of the benchmark stays as the bundler builds it, for comparison.
    if (project === '.') {
      inlineSharedModules(folder);
      splitStart(folder);
      addIntegrity(folder);
    }
    compressScripts(folder + SCRIPTS);
  }
  writeFileSync(stamp, current);
}
