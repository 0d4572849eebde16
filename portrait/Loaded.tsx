import { type ReactNode, Suspense, use, useState } from 'react';
import { tell } from './app';

const Sign = ({ size, lines }: { size: number; lines: string }) => (
  <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
    <path d={lines} />
  </svg>
);
const OFFLINE = 'M7 18.5a4.5 4.5 0 0 1-.6-9M9 6.6a6 6 0 0 1 9 4.4 3.8 3.8 0 0 1 2.4 6M3.5 3.5l17 17M7 18.5h11.5';
const AGAIN = 'M5 4.5v5h5M5.6 9.3a7.5 7.5 0 1 1-1 4.7';

type AnswerProps<T> = { answer: Promise<T | undefined>; again: () => void; children: (loaded: T) => ReactNode };

/** Looks as in the rest of the app. */
function Answer<T>({ answer, again, children }: AnswerProps<T>) {
  const loaded = use(answer);
  if (loaded !== undefined) return children(loaded);
  return (
    <div className="notice failed">
      <Sign size={72} lines={OFFLINE} />
      <p>加载失败</p>
      <button type="button" onClick={again}>
        <Sign size={18} lines={AGAIN} />
        重新加载
      </button>
    </div>
  );
}

type LoadedProps<T> = {
  load: () => Promise<T | undefined>;
  /** the app itself says so until the page has loaded */
  isTold?: boolean;
  children: (loaded: T) => ReactNode;
};

/** Shows what the app has to fetch first, or offers to fetch it again. */
export function Loaded<T>({ load, isTold, children }: LoadedProps<T>) {
  const start = () => load().finally(() => void tell('onLoaded'));
  const [answer, setAnswer] = useState(start);
  return (
    <Suspense fallback={!isTold && <p className="notice">加载中...</p>}>
      <Answer answer={answer} again={() => setAnswer(start())}>
        {children}
      </Answer>
    </Suspense>
  );
}
