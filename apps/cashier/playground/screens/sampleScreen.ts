import type { ReactNode } from 'react';

export interface SampleScreen {
  title: string;
  /** Every way out of it leads to `close`. */
  render: (close: () => void) => ReactNode;
}
