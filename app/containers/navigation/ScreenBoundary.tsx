import { Component, type ReactNode } from 'react';
import { Button, EmptyView, Header, PageContainer } from '#/components';

/** A screen that fails while it is drawn must not take the app with it: the user can go back, or try again. */
export class ScreenBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });

  render() {
    if (!this.state.failed) return this.props.children;
    return (
      <PageContainer>
        <Header />
        <EmptyView title="页面出现异常" />
        <Button text="刷新" round={false} onPress={() => this.setState({ failed: false })} />
      </PageContainer>
    );
  }
}
