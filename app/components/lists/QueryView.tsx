import type { ReactNode } from 'react';
import type { Pager } from '../hooks/usePager';
import { FailedView } from './FailedView';
import { LoadingView } from './LoadingView';

type QueryViewProps = Pick<Pager, 'busy' | 'failed' | 'retry'> & {
  /** text colour, for dark pages */
  color?: string;
  /** shown once the data has loaded; left out where the page renders that itself */
  children?: ReactNode;
};

/** Shows that a query is loading or has failed: `{data ? … : <QueryView {...answer} />}`. */
export const QueryView = ({ busy, failed, retry, color, children }: QueryViewProps) =>
  failed ? (
    <FailedView color={color} onRetry={retry} />
  ) : (
    <LoadingView showLoading={busy || children === undefined}>{children}</LoadingView>
  );
