import { prepareZXingModule } from 'barcode-detector';

const decoder: string = require('zxing-wasm/reader/zxing_reader.wasm');

// The library would fetch its decoder from somebody else's server.
prepareZXingModule({
  overrides: { locateFile: (name: string, folder: string) => (name.endsWith('.wasm') ? decoder : folder + name) },
});
