import { allowUnload } from './leaving.web';

/**
 * Reloads the app at its first address. Without a network the browser would show an error page of its own: so
 * `index.html` handles the event, removes the app from the page and retries.
 */
export function restartApp(message = '') {
  allowUnload();
  dispatchEvent(new CustomEvent('restart', { detail: message }));
}

const scriptsOf = (page: Document) =>
  [...page.querySelectorAll('body script[src]')].map((script) => script.getAttribute('src')).join();

/** The page of a newer build names other scripts. */
export async function hasNewerBuild() {
  const answer = await fetch('/', { cache: 'no-store' }).catch(() => undefined);
  if (!answer?.ok) return false;
  return scriptsOf(new DOMParser().parseFromString(await answer.text(), 'text/html')) !== scriptsOf(document);
}

/** A page can't close a window that the user has opened; then it only navigates away. */
export const exitApp = () => {
  window.close();
  location.replace('about:blank');
};

export const hideSplash = () => undefined;
