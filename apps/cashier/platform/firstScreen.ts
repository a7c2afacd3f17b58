import { useEffect } from 'react';
import { afterPaint } from './afterPaint';

/** A start that hangs must not keep back everything else as well. */
const AT_THE_LATEST_MS = 4_000;

let shown = Promise.resolve();
let tell = () => {};

/** When the program starts: from here on, work that the first screen doesn't need waits for it. */
export function drawFirstScreenFirst(): void {
  shown = new Promise((resolve) => {
    tell = resolve;
    setTimeout(resolve, AT_THE_LATEST_MS);
  });
}

/** Once people see where they can begin. At once where no program starts. */
export const firstScreenShown = (): Promise<void> => shown;

/** For each screen that a start may lead to. */
export function useFirstScreen(): void {
  useEffect(() => afterPaint(tell), []);
}
