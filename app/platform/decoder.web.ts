const decoder: string = require('zxing-wasm/reader/zxing_reader.wasm');

/** Comes before the camera, which would fetch a decoder from somebody else's server. */
export async function prepareDecoder() {
  const { prepareZXingModule } = await import('barcode-detector');
  prepareZXingModule({
    overrides: { locateFile: (name: string, folder: string) => (name.endsWith('.wasm') ? decoder : folder + name) },
  });
}
