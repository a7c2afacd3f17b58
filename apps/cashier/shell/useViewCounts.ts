/*
 * Joins the counts of several views into one subscription and returns their numbers by view key.
 * Views without the asked count are left out.
 */
import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { allOf } from '../platform/allOf';
import type { ShellViews } from './currentView';

/** How much there is, is open or waits in each view that counts it, by the view's key. */
export function useViewCounts(
  views: ShellViews,
  which: 'about' | 'open' | 'waiting',
): Record<string, number> {
  const counts = useMemo(
    () =>
      Object.entries(views).flatMap(([key, view]) => {
        const count = view?.[which];
        return count ? [{ key, count }] : [];
      }),
    [views, which],
  );
  const subscribe = useCallback(
    (listener: () => void) => {
      const ends = counts.map(({ count }) => count.subscribe(listener));
      return allOf(ends);
    },
    [counts],
  );
  // The snapshot is text such as '3,0': a new array each time would never compare equal, whereas
  // equal text causes no render. Positions match those in `counts`.
  const numbers = useSyncExternalStore(subscribe, () => counts.map(({ count }) => count.get()).join());
  return useMemo(
    () => Object.fromEntries(counts.map(({ key }, at) => [key, Number(numbers.split(',')[at])])),
    [counts, numbers],
  );
}
