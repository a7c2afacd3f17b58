import { useMemo } from 'react';
import { useRights, useRightsWithPin } from '../session/permissions/useCan';
import type { ShellView, ShellViews } from '../shell/currentView';
import { tillViews } from './tillViews';

/** What there is for whoever works the till: the others' views have no entry anywhere. */
export function useTillViews(): ShellViews {
  const can = useRights();
  const canWithPin = useRightsWithPin();
  return useMemo(() => {
    const isThere = ({ needs, orWithPin }: ShellView) =>
      !needs || can(needs) || (orWithPin === true && canWithPin(needs));
    return Object.fromEntries(Object.entries(tillViews).filter(([, view]) => view && isThere(view)));
  }, [can, canWithPin]);
}
