// Makes a font with only the glyphs that the app uses: a few kilobytes instead of 1.3 megabytes.
import { readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import subsetFont from 'subset-font';
import { pictures } from '../app/assets/icons';

const FONT = 'app/assets/icons.ttf';
const CODES = 'app/assets/icons.json';

async function makeIcons() {
  // Resolving the package's own package.json finds the font wherever Node finds the package, not
  // only in the top node_modules.
  const set = join(
    dirname(createRequire(import.meta.url).resolve('@expo/vector-icons/package.json')),
    'build/vendor/react-native-vector-icons',
  );
  const glyphs: Record<string, number> = JSON.parse(
    readFileSync(`${set}/glyphmaps/MaterialCommunityIcons.json`, 'utf8'),
  );
  // Maps each name of the app to a glyph name and on to its code point. An unknown glyph throws
  // here, before either file is written.
  const codes = Object.fromEntries(
    Object.entries(pictures).map(([name, glyph]) => {
      const code = glyphs[glyph];
      if (!code) throw new Error(`The icon set has no glyph "${glyph}" for ${name}`);
      return [name, code];
    }),
  );
  const text = Object.values(codes)
    .map((code) => String.fromCodePoint(code))
    .join('');
  writeFileSync(
    FONT,
    await subsetFont(readFileSync(`${set}/Fonts/MaterialCommunityIcons.ttf`), text, { targetFormat: 'truetype' }),
  );
  // Written after the font: scripts/install.mjs compares the time of this file, so if the font
  // fails, a missing or outdated one has the next command try again.
  writeFileSync(CODES, JSON.stringify(codes));
}

makeIcons().catch((error) => {
  console.error(error.message);
  process.exitCode = 1;
});
