import { useMemo } from 'react';
import { useRights } from '../session/permissions/useCan';
import type { ShellViews } from '../shell/currentView';
import { tillViews } from './tillViews';

/** What there is for whoever works the till: the others' views have no entry anywhere. */
export function useTillViews(): ShellViews {
  const can = useRights();
  return useMemo(
    () => Object.fromEntries(Object.entries(tillViews).filter(([, view]) => !view?.needs || can(view.needs))),
    [can],
  );
}
