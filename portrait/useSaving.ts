import { useEffect, useRef } from 'react';

type Saving<Text> = {
  /** Gives what comes of the text, for others may write on it, too. `before` is what it was made from. */
  save: (text: Text, before: Text) => Promise<Text | undefined>;
  /** Shows that, and gives what the page has then. */
  takeUp: (stored: Text, written: Text) => Text;
};

/** How often an open page asks the app what others have written. */
const MOMENT = 2000;

/** Hands each version to the app, which gets it to the school, and shows what others write meanwhile. */
export function useSaving<Text>(first: Text, { save, takeUp }: Saving<Text>) {
  const written = useRef(first);
  const show = useRef(takeUp);
  const store = async (text = written.current) => {
    const before = written.current;
    written.current = text;
    const stored = await save(text, before);
    if (stored !== undefined && written.current === text) written.current = show.current(stored, text);
  };
  const ask = useRef(store);
  useEffect(() => {
    show.current = takeUp;
    ask.current = store;
  });
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    const askOn = () => {
      timer = setTimeout(() => void ask.current().then(askOn), MOMENT);
    };
    askOn();
    return () => clearTimeout(timer);
  }, []);
  return store;
}
