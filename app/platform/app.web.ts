/** Starting again leads through the start-up page, so the address goes back to the first one. */
export const restartApp = () => location.replace('/');

/** A page may not close the window in which the user opened it; it can only leave. */
export const exitApp = () => {
  window.close();
  location.replace('about:blank');
};

export const hideSplash = () => undefined;
