const decoder: string = require('zxing-wasm/reader/zxing_reader.wasm');

/** Has to run before the camera opens, which would otherwise fetch the decoder from a CDN. */
export async function prepareDecoder() {
  const { prepareZXingModule } = await import('barcode-detector');
  prepareZXingModule({
    overrides: { locateFile: (name: string, folder: string) => (name.endsWith('.wasm') ? decoder : folder + name) },
  });
}
