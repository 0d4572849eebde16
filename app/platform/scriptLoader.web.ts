// Imported first: it installs a loader that this one replaces.
import 'expo';

type Loader = {
  /** integrity hashes of the scripts that load after the start, by path; the build writes them into the page */
  laterScripts?: Record<string, string>;
  /** called by every `import()` whose script has not loaded yet */
  __loadBundleAsync: (path: string) => Promise<void>;
};
const loader = globalThis as unknown as Loader;

const run = (path: string) =>
  new Promise<void>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = path;
    script.integrity = loader.laterScripts?.[path] ?? '';
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`${path} is incomplete or changed`));
    document.head.append(script);
  });

async function load(path: string) {
  try {
    await run(path);
  } catch {
    // The browser may have cached a broken file: this replaces it.
    await (await fetch(path, { cache: 'reload' })).arrayBuffer();
    await run(path);
  }
}

/** Installs a loader that checks the integrity of later scripts, and fetches one again that was cut off. */
export function installScriptLoader() {
  // The development server's own loader also handles hot reload.
  if (__DEV__) return;
  const pending = new Map<string, Promise<void>>();
  loader.__loadBundleAsync = (path) => {
    const loading = pending.get(path) ?? load(path).finally(() => pending.delete(path));
    pending.set(path, loading);
    return loading;
  };
}
