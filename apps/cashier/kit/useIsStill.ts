import { useCallback, useLayoutEffect, useRef } from 'react';

/** A finger that taps twice means once. */
export const ECHO_MS = 700;

/**
 * Whether what lies under the finger has been there for long enough to be meant. Where something else has just taken its
 * place, a tap is the second one of somebody who meant what was there before.
 */
export function useIsStill(what: string | undefined): () => boolean {
  const last = useRef({ what, since: Number.NEGATIVE_INFINITY });
  useLayoutEffect(() => {
    if (last.current.what !== what) last.current = { what, since: performance.now() };
  });
  return useCallback(() => performance.now() - last.current.since >= ECHO_MS, []);
}
