import { useEffect, useRef, useState } from 'react';

const FIRST_STEP_MS = 16;
/** The longest pause between two steps: each draws a text anew. */
const DISPLAYED_NUMBER_STEP_MS = 50;

/** Counts from the number that shows towards the new value, fast at first. */
export function useDisplayedNumber(value: number, durationMs = 360): number {
  const [displayed, setDisplayed] = useState(value);
  const last = useRef(value);

  useEffect(() => {
    const from = last.current;
    if (from === value) return;
    const start = performance.now();
    const step = () => {
      const elapsed = performance.now() - start;
      const progress = Math.min(1, elapsed / durationMs);
      last.current = Math.round(from + (value - from) * (1 - (1 - progress) ** 3));
      setDisplayed(last.current);
      if (progress < 1) next = setTimeout(step, Math.min(DISPLAYED_NUMBER_STEP_MS, durationMs - elapsed));
    };
    let next = setTimeout(step, FIRST_STEP_MS);
    return () => clearTimeout(next);
  }, [value, durationMs]);

  return displayed;
}
