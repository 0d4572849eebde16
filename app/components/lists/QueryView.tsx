import type { ReactNode } from 'react';
import type { Pager } from '../hooks/usePager';
import { FailedView } from './FailedView';
import { LoadingView } from './LoadingView';

type AnswerViewProps = Pick<Pager, 'busy' | 'failed' | 'retry'> & {
  /** of the texts, for dark pages */
  color?: string;
  /** what shows once the answer is there; left out where the page itself knows what to do with it */
  children?: ReactNode;
};

/** Says in place of an answer that it is on its way, or could not be had: `{data ? … : <QueryView {...answer} />}`. */
export const QueryView = ({ busy, failed, retry, color, children }: AnswerViewProps) =>
  failed ? (
    <FailedView color={color} onRetry={retry} />
  ) : (
    <LoadingView showLoading={busy || children === undefined}>{children}</LoadingView>
  );
