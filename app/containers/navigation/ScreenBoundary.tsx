import { Component, type ReactNode, Suspense } from 'react';
import { Button, EmptyView, FailedView, Header, LoadingView, PageContainer, useOnStale } from '#/components';
import { renewUser } from '#/session/signIn';
import { PagesMissing, retryFamilies } from './family';

const loading = (
  <>
    <Header />
    <LoadingView />
  </>
);

type Retry = { onRetry: () => void };

function Missing({ onRetry }: Retry) {
  useOnStale(onRetry);
  return <FailedView onRetry={onRetry} />;
}

const Broken = ({ onRetry }: Retry) => (
  <>
    <EmptyView title="页面出现异常" />
    <Button text="刷新" round={false} onPress={onRetry} />
  </>
);

type State = { failure?: 'missing' | 'broken' };

/** A screen that fails while it is drawn must not take the app with it: the user can go back, or try again. */
export class ScreenBoundary extends Component<{ children: ReactNode }, State> {
  state: State = {};
  static getDerivedStateFromError = (error: unknown): State => ({
    failure: error instanceof PagesMissing ? 'missing' : 'broken',
  });

  componentWillUnmount() {
    if (this.state.failure) retryFamilies();
  }

  private retry = () => {
    retryFamilies();
    this.setState({ failure: undefined });
  };
  /** What the device keeps of the user may be what breaks the screen: then it would do so after each restart. */
  private renew = () => {
    renewUser();
    this.retry();
  };

  render() {
    const { failure } = this.state;
    if (!failure) return <Suspense fallback={loading}>{this.props.children}</Suspense>;
    return (
      <PageContainer>
        <Header />
        {failure === 'missing' ? <Missing onRetry={this.retry} /> : <Broken onRetry={this.renew} />}
      </PageContainer>
    );
  }
}
