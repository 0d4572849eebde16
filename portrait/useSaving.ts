import { useEffect, useRef } from 'react';

type Saving<Text> = {
  /** Gives the text as it is stored then: others may write on it, too. */
  save: (text: Text, known: Text) => Promise<Text | undefined>;
  /** Shows what has come of the text that the page has, and gives what it has then. */
  takeUp: (stored: Text, written: Text) => Text;
};

/**
 * Hands each version to the app, which gets it to the school; without a new one, only asks for what others have written.
 * That shows once nothing newer is on its way.
 */
export function useSaving<Text>(first: Text, { save, takeUp }: Saving<Text>) {
  const written = useRef(first);
  const known = useRef(first);
  const show = useRef(takeUp);
  useEffect(() => {
    show.current = takeUp;
  });
  const store = async (text = written.current) => {
    const isNew = text !== written.current;
    written.current = text;
    const stored = await save(text, known.current);
    if (stored === undefined || written.current !== text) return;
    known.current = show.current(stored, text);
    written.current = known.current;
    // Somebody else may be writing just now.
    if (isNew || known.current !== text) setTimeout(() => void store(), 2000);
  };
  return store;
}
