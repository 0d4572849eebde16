import { Component, type ReactNode, Suspense } from 'react';
import { Button, EmptyView, FailedView, Header, LoadingView, PageContainer, useOnStale } from '#/components';
import { reloadUser } from '#/session/signIn';
import { PagesLoadError, retryFamilies } from './family';

const loading = (
  <>
    <Header />
    <LoadingView />
  </>
);

type Retry = { onRetry: () => void };

function LoadFailed({ onRetry }: Retry) {
  useOnStale(onRetry);
  return <FailedView onRetry={onRetry} />;
}

const RenderFailed = ({ onRetry }: Retry) => (
  <>
    <EmptyView title="页面出现异常" />
    <Button text="刷新" round={false} onPress={onRetry} />
  </>
);

type State = { failure?: 'missing' | 'broken' };

/** Catches what a screen throws while it loads or renders: the user can go back or retry. */
export class ScreenBoundary extends Component<{ children: ReactNode }, State> {
  state: State = {};
  static getDerivedStateFromError = (error: unknown): State => ({
    failure: error instanceof PagesLoadError ? 'missing' : 'broken',
  });

  componentWillUnmount() {
    if (this.state.failure) retryFamilies();
  }

  private retry = () => {
    retryFamilies();
    this.setState({ failure: undefined });
  };
  /** The stored user record may be the cause, and would break the screen again after each restart. */
  private reloadUserAndRetry = () => {
    reloadUser();
    this.retry();
  };

  render() {
    const { failure } = this.state;
    if (!failure) return <Suspense fallback={loading}>{this.props.children}</Suspense>;
    return (
      <PageContainer>
        <Header />
        {failure === 'missing' ? (
          <LoadFailed onRetry={this.retry} />
        ) : (
          <RenderFailed onRetry={this.reloadUserAndRetry} />
        )}
      </PageContainer>
    );
  }
}
