// Builds the web pages that travel inside the app: each platform gets them as the same single file.
const { existsSync, mkdirSync, writeFileSync } = require('node:fs');
const { dirname, resolve } = require('node:path');
const esbuild = require('esbuild');

const root = resolve(__dirname, '..');
/** Where each project takes the files from that it carries along as they are. */
const places = { '.': 'public', 'android/app': 'android/app/src/main/assets', ios: 'ios/local.bundle' };

/** The first line lets the app, in a browser, give the page its sign-in and a way to call it before anything runs. */
const page = (script, style) => `<!doctype html>
<html lang="zh-CN"><head><script>try{frameElement.orvia.start(window)}catch(e){}</script>
<meta charset="utf-8"><meta name="viewport" content="width=device-width, initial-scale=1">
<title>Orvia</title><style>${style}</style></head><body><div id="root"></div><script>${script}</script></body></html>
`;

function write({ outputFiles = [], errors }) {
  if (errors.length) return;
  const built = (ending) => outputFiles.find(({ path }) => path.endsWith(ending)).text;
  for (const [project, assets] of Object.entries(places)) {
    if (!existsSync(resolve(root, project))) continue;
    const file = resolve(root, assets, 'portrait/index.html');
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, page(built('.js'), built('.css')));
  }
}

const options = {
  absWorkingDir: root,
  entryPoints: ['portrait/main.tsx', 'portrait/style.css'],
  outdir: 'public',
  write: false,
  bundle: true,
  minify: true,
  charset: 'utf8',
  jsx: 'automatic',
  target: ['chrome87', 'safari15'],
  define: { 'process.env.NODE_ENV': '"production"' },
  logLevel: 'error',
  logLimit: 5,
  plugins: [{ name: 'one file', setup: (build) => build.onEnd(write) }],
};

exports.buildPages = () => esbuild.build(options);
exports.watchPages = async () => (await esbuild.context(options)).watch();

if (require.main === module) exports.buildPages().catch(() => process.exit(1));
