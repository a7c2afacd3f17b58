import { useMemo } from 'react';
import type { ShellViews } from '../shell/currentView';
import { useViewCounts } from '../shell/useViewCounts';
import { tillViews } from './tillViews';
import { useIsOffered } from './useIsOffered';

/** What there is for whoever works the till: the others' views have no entry anywhere. */
export function useTillViews(): ShellViews {
  const isOffered = useIsOffered();
  const open = useViewCounts(tillViews, 'open');
  return useMemo(
    () =>
      Object.fromEntries(
        Object.entries(tillViews).filter(
          ([key, view]) => view && isOffered(open[key] ? { ...view, module: undefined } : view),
        ),
      ),
    [isOffered, open],
  );
}
