import { Component, type ReactNode } from 'react';

interface BoundaryProps {
  /** Stands in the place of what can't be drawn; it may have it drawn again. */
  instead: (again: () => void) => ReactNode;
  onError?: (error: unknown) => void;
  children: ReactNode;
}

/** Keeps an error in one part of the screen from emptying all of it. */
export class Boundary extends Component<BoundaryProps, { broken: boolean }> {
  override state = { broken: false };

  static getDerivedStateFromError() {
    return { broken: true };
  }

  override componentDidCatch(error: unknown) {
    this.props.onError?.(error);
  }

  readonly #again = () => this.setState({ broken: false });

  override render() {
    return this.state.broken ? this.props.instead(this.#again) : this.props.children;
  }
}
