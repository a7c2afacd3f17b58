import type { Ref } from 'react';

export interface PageFrameHandle {
  /** Calls a function that the page has put into its window; one that it doesn't have is no failure. */
  call: (name: string, value?: string) => void;
}

/** A page of the program's own that can reach nothing of the program. */
export interface PageFrameProps {
  ref?: Ref<PageFrameHandle>;
  html: string;
  /** Until the page is drawn. */
  background: string;
  /** In percent, for the device's own text size. */
  textZoom?: number;
  label: string;
  /** What the page said, as it came. */
  onMessage: (data: unknown) => void;
  onLoadEnd: () => void;
  onFailure: (error: Error) => void;
}
