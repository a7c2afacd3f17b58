import { useEffect, useState } from 'react';

/** Whoever taps one dish after the other has the next tap on its way. */
const CALM_MS = 3_000;

let touchedAt = Number.NEGATIVE_INFINITY;
export function noteTouch(): void {
  touchedAt = performance.now();
}

const calmIn = () => touchedAt + CALM_MS - performance.now();

/** True from the first moment on at which nobody has touched the screen for a while. */
export function useCalm(): boolean {
  const [isCalm, setCalm] = useState(() => calmIn() <= 0);
  useEffect(() => {
    if (isCalm) return;
    let timer: ReturnType<typeof setTimeout>;
    const look = () => {
      const wait = calmIn();
      if (wait <= 0) setCalm(true);
      else timer = setTimeout(look, wait);
    };
    look();
    return () => clearTimeout(timer);
  }, [isCalm]);
  return isCalm;
}
