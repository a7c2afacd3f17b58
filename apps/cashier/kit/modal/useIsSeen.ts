import { useCallback, useState } from 'react';

const UNSEEN_MS = 700;

/**
 * Whether somebody can have read what has just come up. A tap before that was meant for what lay there, such as the
 * second of two quick ones, and is no answer.
 */
export function useIsSeen(): () => boolean {
  const [shownAt] = useState(() => performance.now());
  return useCallback(() => performance.now() - shownAt >= UNSEEN_MS, [shownAt]);
}
