import { Component, type ReactNode } from 'react';

type FailsAloneProps = { onFail?: () => void; children: ReactNode };
type State = { failed: boolean; children?: ReactNode };

/** What can't be drawn shows nothing, in place of taking the app with it. Once it is given anew, it is tried again. */
export class ErrorBoundary extends Component<FailsAloneProps, State> {
  state: State = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  static getDerivedStateFromProps = ({ children }: FailsAloneProps, state: State) =>
    children === state.children ? null : { failed: false, children };

  componentDidCatch() {
    this.props.onFail?.();
  }

  render() {
    return this.state.failed ? null : this.props.children;
  }
}
