import { useCallback, useLayoutEffect, useRef } from 'react';

/** A finger that taps twice means once. */
export const ECHO_MS = 700;

/**
 * Whether somebody can have read what has just come up, or now stands where something else was. A tap before that was
 * meant for what lay there, such as the second of two quick ones, and is no answer. What people open themselves
 * (`isAskedFor`) counts as seen until something else takes its place.
 */
export function useIsSeen(shown = '', isAskedFor = false): () => boolean {
  const last = useRef({ shown: isAskedFor ? shown : null, at: Number.NEGATIVE_INFINITY });
  useLayoutEffect(() => {
    if (last.current.shown !== shown) last.current = { shown, at: performance.now() };
  }, [shown]);
  return useCallback(() => performance.now() - last.current.at >= ECHO_MS, []);
}
