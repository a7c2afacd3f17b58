/*
 * Catches what a sample throws while it is drawn, draws nothing in its place and hands a readable
 * message to its owner. React sets hasCrashed first and calls componentDidCatch afterwards.
 * Nothing sets it back, so another try needs a new boundary, such as one with another key.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';

interface FixtureBoundaryProps {
  children: ReactNode;
  onCrash: (message: string) => void;
}

const STACK_LINES = 8;

/** A sample that crashes must not take the till with it: it disappears and is told of once. */
export class FixtureBoundary extends Component<FixtureBoundaryProps, { hasCrashed: boolean }> {
  override state = { hasCrashed: false };

  static getDerivedStateFromError = () => ({ hasCrashed: true });

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo): void {
    const message = crashMessage(error);
    const stack = (componentStack ?? '').trim().split('\n').slice(0, STACK_LINES).join('\n');
    console.error(`[sweep-crash] ${message}\n${stack}`);
    this.props.onCrash(message);
  }

  override render(): ReactNode {
    return this.state.hasCrashed ? null : this.props.children;
  }
}

function crashMessage(error: unknown): string {
  // An error without a message still gets a name: new TypeError() gives "TypeError".
  if (error instanceof Error) return error.message || error.name;
  return typeof error === 'string' ? error : 'non-Error throw';
}
