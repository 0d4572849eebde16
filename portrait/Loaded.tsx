import { type ReactNode, Suspense, use, useState } from 'react';
import { tell } from './app';

type AnswerProps<T> = { answer: Promise<T | undefined>; again: () => void; children: (loaded: T) => ReactNode };

function Answer<T>({ answer, again, children }: AnswerProps<T>) {
  const loaded = use(answer);
  if (loaded !== undefined) return children(loaded);
  return (
    <div className="notice">
      <p>加载失败</p>
      <button type="button" className="main" onClick={again}>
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
