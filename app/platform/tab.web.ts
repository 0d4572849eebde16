const NAME = 'orvia:screens';

export function keepInTab(text: string) {
  try {
    sessionStorage.setItem(NAME, text);
  } catch {
    // Full or blocked: then a reload leads to the start.
  }
}

export function keptInTab() {
  try {
    return sessionStorage.getItem(NAME);
  } catch {
    return null;
  }
}
