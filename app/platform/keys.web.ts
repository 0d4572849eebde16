export function onKey(handler: (key: string) => void) {
  const listen = ({ key, altKey, ctrlKey, metaKey }: KeyboardEvent) => {
    // With a modifier it is a shortcut of the browser.
    if (!altKey && !ctrlKey && !metaKey) handler(key);
  };
  window.addEventListener('keydown', listen);
  return () => window.removeEventListener('keydown', listen);
}
