import { useMemo } from 'react';
import { createStore, useStore } from '../../platform/createStore';
import type { CashierTheme, SchemeId } from './cashierTheme';
import { themeFor } from './schemes';

/** One scheme for the whole device, so a store serves better than a place in the tree. */
const scheme = createStore<SchemeId>('solid-light');
const expanded = createStore(false);

export const currentScheme = scheme.get;
export const subscribeScheme = scheme.subscribe;
export const setScheme = (next: SchemeId) => scheme.set(next);
const toggleSidebar = () => expanded.set((now) => !now);

export const useThemeOnly = (): CashierTheme => themeFor(useStore(scheme));

export function useSidebarState() {
  return { sidebarExpanded: useStore(expanded), toggleSidebar };
}

/** Keeps its identity until scheme or sidebar change, so it may stand among a memo's dependencies. */
export function useCashierTheme() {
  const theme = useThemeOnly();
  const sidebarExpanded = useStore(expanded);
  return useMemo(() => ({ theme, setScheme, sidebarExpanded, toggleSidebar }), [theme, sidebarExpanded]);
}
