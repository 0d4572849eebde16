import { readFileSync } from 'node:fs';
import { join } from 'node:path';

/** How long the school's own films and recordings are. */
export const SAMPLE_SECONDS = 60;

/** Shows how many seconds it has played. */
const film = () => readFileSync(join(__dirname, 'film.mp4'));

/** A soft tone, as a WAV file. */
function tone() {
  const rate = 8000;
  const second = Buffer.from(
    Array.from({ length: rate }, (_, at) => 128 + 40 * Math.sin((at * 440 * 2 * Math.PI) / rate)),
  );
  const samples = Buffer.alloc(rate * SAMPLE_SECONDS, second);
  const head = Buffer.alloc(44);
  head.write('RIFF');
  head.writeUInt32LE(36 + samples.length, 4);
  head.write('WAVEfmt ', 8);
  head.writeUInt32LE(16, 16);
  head.writeUInt16LE(1, 20);
  head.writeUInt16LE(1, 22);
  head.writeUInt32LE(rate, 24);
  head.writeUInt32LE(rate, 28);
  head.writeUInt16LE(1, 32);
  head.writeUInt16LE(8, 34);
  head.write('data', 36);
  head.writeUInt32LE(samples.length, 40);
  return Buffer.concat([head, samples]);
}

const colours = ['40A9FF', '61BFAD', 'FCBB34', 'F2789F', '8E7CC3'];
/** A plain picture that can be told from others by its colour and letter. */
export function picture(name: string) {
  const colour = colours[Array.from(name).reduce((sum, letter) => sum + letter.charCodeAt(0), 0) % colours.length];
  const letter = name.charAt(0).replace(/[<&]/, '');
  return Buffer.from(
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 120"><rect width="120" height="120" fill="#${colour}"/><text x="60" y="78" font-size="52" text-anchor="middle" fill="#fff" font-family="sans-serif">${letter}</text></svg>`,
  );
}
export const PICTURE = 'image/svg+xml';

/** Generated content of the demo files, which were never uploaded. */
export function sample({ filename, mimetype }: { filename: string; mimetype: string }) {
  if (mimetype.startsWith('image/')) return { mimetype: PICTURE, bytes: picture(filename) };
  if (mimetype.startsWith('audio/')) return { mimetype: 'audio/wav', bytes: tone() };
  if (mimetype.startsWith('video/')) return { mimetype: 'video/mp4', bytes: film() };
  return { mimetype: 'text/plain', bytes: Buffer.from(`${filename}\n`) };
}
