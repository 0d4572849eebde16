import { Component, type ReactNode, Suspense } from 'react';
import { Button, EmptyView, Header, LoadingView, PageContainer } from '#/components';
import { renewUser } from '#/session/signIn';
import { retryFamilies } from './family';

const loading = (
  <>
    <Header />
    <LoadingView />
  </>
);

/** A screen that fails while it is drawn must not take the app with it: the user can go back, or try again. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });

  componentWillUnmount() {
    if (this.state.failed) retryFamilies();
  }

  /**
   * What the device keeps of the user may be what breaks the screen: then it would do so after each restart. Where only a
   * file did not come, it stays: without a network nobody else knows who the user is.
   */
  private retry = () => {
    if (!retryFamilies()) renewUser();
    this.setState({ failed: false });
  };

  render() {
    if (!this.state.failed) return <Suspense fallback={loading}>{this.props.children}</Suspense>;
    return (
      <PageContainer>
        <Header />
        <EmptyView title="页面出现异常" />
        <Button text="刷新" round={false} onPress={this.retry} />
      </PageContainer>
    );
  }
}
