/** What several pieces of later code share lies in a file of its own, which the page names. In development there is none. */
function fetchShared() {
  const link = document.querySelector<HTMLLinkElement>('link#shared');
  if (!link) return Promise.resolve();
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    Object.assign(script, {
      src: link.href,
      onload: resolve,
      onerror: () => reject(new Error(`not loaded: ${link.href}`)),
    });
    document.head.append(script);
  });
}

let shared: Promise<unknown> | undefined;

export async function laterCode<Code>(load: () => Promise<Code>) {
  shared ??= fetchShared();
  await shared.catch((error) => {
    shared = undefined;
    throw error;
  });
  return load();
}
