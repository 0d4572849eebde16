import { useRef, useState } from 'react';

/**
 * Hands each version to the app, which stores them in order. `warning` shows while the newest one has not arrived, and
 * sends it again.
 */
export function useSaving<Content>(save: (content: Content) => Promise<boolean>) {
  const newest = useRef(0);
  const [lost, setLost] = useState<{ content: Content }>();
  const store = async (content: Content) => {
    newest.current++;
    const version = newest.current;
    const isStored = await save(content);
    if (version === newest.current) setLost(isStored ? undefined : { content });
  };
  const warning = lost && (
    <p className="warning" role="alert">
      <button type="button" onClick={() => void store(lost.content)}>
        尚未保存，重试
      </button>
    </p>
  );
  return { store, warning };
}
