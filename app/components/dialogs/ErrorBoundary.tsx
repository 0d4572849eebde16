import { Component, type ReactNode } from 'react';

type ErrorBoundaryProps = { onError?: () => void; children: ReactNode };
type State = { failed: boolean; children?: ReactNode };

/** Renders nothing if its children throw, so that the app doesn't crash. New children are tried again. */
export class ErrorBoundary extends Component<ErrorBoundaryProps, State> {
  state: State = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  static getDerivedStateFromProps = ({ children }: ErrorBoundaryProps, state: State) =>
    children === state.children ? null : { failed: false, children };

  componentDidCatch() {
    this.props.onError?.();
  }

  render() {
    return this.state.failed ? null : this.props.children;
  }
}
