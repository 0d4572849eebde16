// Builds the web pages that are bundled with the app: every platform gets the same single file.
const { existsSync, mkdirSync, writeFileSync } = require('node:fs');
const { dirname, resolve } = require('node:path');
const esbuild = require('esbuild');

const root = resolve(__dirname, '..');
/** The folder for static assets of each project. */
const places = { '.': 'public', 'android/app': 'android/app/src/main/assets', ios: 'ios/local.bundle' };

/** In a browser, the first script has the app inject the sign-in and its bridge before anything else runs. */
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
  target: ['es2019', 'chrome87', 'safari15'],
  define: { 'process.env.NODE_ENV': '"production"' },
  logLevel: 'error',
  logLimit: 5,
  plugins: [{ name: 'one file', setup: (build) => build.onEnd(write) }],
};

exports.buildPages = () => esbuild.build(options);
exports.watchPages = async () => (await esbuild.context(options)).watch();
