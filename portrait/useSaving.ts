import { useEffect, useRef } from 'react';

type Saving<Text> = {
  /** Saves a text that was made from `before`. Resolves with the stored one, which may contain changes of others. */
  save: (text: Text, before: Text) => Promise<Text | undefined>;
  /** Shows the stored text, and returns what the page contains then. */
  takeUp: (stored: Text, written: Text) => Text;
};

/** How often an open page checks for changes of others. */
const TEXT_POLL_MS = 2000;

/**
 * Saves each version through the app, and polls for what others write. Returns the function to call after each change.
 */
export function useSaving<Text>(first: Text, { save, takeUp }: Saving<Text>) {
  const written = useRef(first);
  const show = useRef(takeUp);
  const store = async (text = written.current) => {
    const before = written.current;
    written.current = text;
    const stored = await save(text, before);
    if (stored !== undefined && written.current === text) written.current = show.current(stored, text);
  };
  const latestStore = useRef(store);
  useEffect(() => {
    show.current = takeUp;
    latestStore.current = store;
  });
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const poll = () => {
      timer = setTimeout(() => void latestStore.current().then(poll), TEXT_POLL_MS);
    };
    poll();
    return () => clearTimeout(timer);
  }, []);
  return store;
}
