// Its own loader comes first, and gives way to this one.
import 'expo';

type Loader = {
  /** how each file that comes after the start has to be, by its path; the build writes it into the page */
  laterScripts?: Record<string, string>;
  /** called by every `import()` whose file is not there yet */
  __loadBundleAsync: (path: string) => Promise<void>;
};
const loader = globalThis as unknown as Loader;

const run = (path: string) =>
  new Promise<void>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = path;
    script.integrity = loader.laterScripts?.[path] ?? '';
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`${path} did not come as it should be`));
    document.head.append(script);
  });

async function load(path: string) {
  try {
    await run(path);
  } catch {
    // The browser may keep a broken file for good, and only gives it up for a new one.
    await (await fetch(path, { cache: 'reload' })).arrayBuffer();
    await run(path);
  }
}

/** From now on no file that comes later runs in part, and one that was cut is fetched anew. */
export function loadWholeScripts() {
  // The development server's own loader also knows of hot reload.
  if (__DEV__) return;
  const underWay = new Map<string, Promise<void>>();
  loader.__loadBundleAsync = (path) => {
    const loading = underWay.get(path) ?? load(path).finally(() => underWay.delete(path));
    underWay.set(path, loading);
    return loading;
  };
}
