/*
 * Loads a page's data through the app and shows a waiting text, the content, or a failure with a
 * retry. `Loaded` keeps the promise in its state and `Result` reads it with `use`, which suspends
 * until it settles. Data that the app sends later takes the same path as a resolved promise.
 */
import { type ReactNode, Suspense, startTransition, use, useEffect, useState } from 'react';
import { isRefused, type Refused } from '#/domain/pageCalls';
import { notifyApp, onNewData } from './app';

const Icon = ({ size, lines }: { size: number; lines: string }) => (
  <svg width={size} height={size} viewBox="0 0 24 24" aria-hidden="true">
    <path d={lines} />
  </svg>
);
const OFFLINE_ICON = 'M7 18.5a4.5 4.5 0 0 1-.6-9M9 6.6a6 6 0 0 1 9 4.4 3.8 3.8 0 0 1 2.4 6M3.5 3.5l17 17M7 18.5h11.5';
const RETRY_ICON = 'M5 4.5v5h5M5.6 9.3a7.5 7.5 0 1 1-1 4.7';

type Answer<T> = Promise<T | Refused | undefined>;
type ResultProps<T> = { result: Answer<T>; onRetry: () => void; children: (data: T) => ReactNode };

/** Looks like `FailedView` in the app. */
function Result<T>({ result, onRetry, children }: ResultProps<T>) {
  const data = use(result);
  if (data !== undefined && !isRefused(data)) return children(data);
  // No answer at all counts as a failure without a reason: it gets the offline icon and the
  // general text, while a refusal shows its own words.
  const { refusal } = (data ?? {}) as Partial<Refused>;
  return (
    <div className="notice failed">
      {!refusal && <Icon size={72} lines={OFFLINE_ICON} />}
      <p>{refusal ?? '加载失败'}</p>
      <button type="button" onClick={onRetry}>
        <Icon size={18} lines={RETRY_ICON} />
        重新加载
      </button>
    </div>
  );
}

type LoadedProps<T> = {
  load: () => Answer<T>;
  /** the app shows a spinner of its own until the page has loaded */
  hasAppSpinner?: boolean;
  children: (data: T) => ReactNode;
};

/** Loads data through the app and renders it; after a failure it offers a retry. */
export function Loaded<T>({ load, hasAppSpinner, children }: LoadedProps<T>) {
  // `finally` notifies the app after a failure too, so that its spinner does not wait for a
  // success.
  const start = () => load().finally(() => void notifyApp('onLoaded'));
  // The promise must survive renders: a new one each time would suspend again and again.
  const [result, setResult] = useState<Answer<T>>(start);
  useEffect(() => {
    // As a transition, the update leaves the present content visible instead of the fallback.
    void onNewData((data: T) => startTransition(() => setResult(Promise.resolve(data))));
  }, []);
  return (
    <Suspense fallback={!hasAppSpinner && <p className="notice">加载中...</p>}>
      <Result result={result} onRetry={() => setResult(start())}>
        {children}
      </Result>
    </Suspense>
  );
}
