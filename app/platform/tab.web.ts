const NAME = 'orvia:screens';

export function saveToTab(text: string) {
  try {
    sessionStorage.setItem(NAME, text);
  } catch {
    // Full or blocked: then a reload starts at the home page.
  }
}

export function readFromTab() {
  try {
    return sessionStorage.getItem(NAME);
  } catch {
    return null;
  }
}
