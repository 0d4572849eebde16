import { loadCode } from './loadCode';

const decoder: string = require('zxing-wasm/reader/zxing_reader.wasm');

/** Has to run before the camera opens, which would otherwise fetch the decoder from a CDN. */
export async function prepareDecoder() {
  const code = await loadCode(() => import('barcode-detector'));
  if (!code) throw new Error('The decoder could not be loaded.');
  code.prepareZXingModule({
    overrides: { locateFile: (name: string, folder: string) => (name.endsWith('.wasm') ? decoder : folder + name) },
  });
}
