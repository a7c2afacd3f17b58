/*
 * Counts the changes of a value and turns that count into one of two pop animations, or an empty
 * style.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import type { Animation } from './keyframes';
import { popKeyframes } from './popKeyframes';
import { useReduceMotion } from './reduceMotion';

const still = {};

/** A short swell whenever the watched value changes, as a style for an `Animated.View`. */
export function usePop(
  watched: unknown,
  { peak = 1.18, duration = 200 }: { peak?: number; duration?: number } = {},
): Animation | typeof still {
  const stilled = useReduceMotion();
  const [changes, setChanges] = useState(0);
  const seen = useRef(watched);
  useEffect(() => {
    if (Object.is(seen.current, watched)) return;
    seen.current = watched;
    setChanges((count) => count + 1);
  }, [watched]);

  // Half the duration is the rise; the spring's settling time comes on top, so the defaults last
  // 900 ms, not 200.
  const variants = useMemo(
    () => [popKeyframes(peak, duration / 2, 0), popKeyframes(peak, duration / 2, 1)] as const,
    [peak, duration],
  );
  if (stilled || changes === 0) return still;
  // Odd changes take the first variant, even ones the second.
  return variants[((changes - 1) % 2) as 0 | 1];
}
