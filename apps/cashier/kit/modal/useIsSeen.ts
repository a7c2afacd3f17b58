import { useCallback, useRef } from 'react';

const UNSEEN_MS = 700;

/**
 * Whether somebody can have read what has just come up, or now stands where something else was. A tap before that was
 * meant for what lay there, such as the second of two quick ones, and is no answer.
 */
export function useIsSeen(shown = ''): () => boolean {
  const last = useRef({ shown, at: performance.now() });
  if (last.current.shown !== shown) last.current = { shown, at: performance.now() };
  return useCallback(() => performance.now() - last.current.at >= UNSEEN_MS, []);
}
