import { letGo } from './leaving.web';

/**
 * Starting again leads through the start-up page, so the address goes back to the first one. Without a network the browser
 * would end on a page of its own: `index.html` takes over, which also drops what shows.
 */
export function restartApp(said = '') {
  letGo();
  dispatchEvent(new CustomEvent('restart', { detail: said }));
}

const scriptsOf = (page: Document) =>
  [...page.querySelectorAll('body script[src]')].map((script) => script.getAttribute('src')).join();

/** Whether a newer build has taken the place of the one that runs here: the page then names other scripts. */
export async function isReplaced() {
  const answer = await fetch('/', { cache: 'no-store' }).catch(() => undefined);
  if (!answer?.ok) return false;
  return scriptsOf(new DOMParser().parseFromString(await answer.text(), 'text/html')) !== scriptsOf(document);
}

/** A page may not close the window in which the user opened it; it can only leave. */
export const exitApp = () => {
  window.close();
  location.replace('about:blank');
};

export const hideSplash = () => undefined;
