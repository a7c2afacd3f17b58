import { useMemo } from 'react';
import { Appearance } from 'react-native';
import { setStrPref, useRawPref } from '../../api/outlet/settingsPrefs';
import { createStore, useStore } from '../../platform/createStore';
import type { CashierTheme, SchemeId } from './cashierTheme';
import { isSchemeId, themeFor } from './schemes';

const SCHEME_PREF = 'displayCashier.scheme';

const systemIsDark = createStore(Appearance.getColorScheme() === 'dark');
Appearance.addChangeListener(({ colorScheme }) => systemIsDark.set(colorScheme === 'dark'));

const expanded = createStore(false);
const toggleSidebar = () => expanded.set((now) => !now);

/** One scheme for the whole device, which keeps it. */
export const setScheme = (scheme: SchemeId) => setStrPref(SCHEME_PREF, scheme);

/** The chosen scheme; until someone chooses, the till is as light or dark as its system. */
export function useThemeOnly(): CashierTheme {
  const chosen = useRawPref(SCHEME_PREF);
  const dark = useStore(systemIsDark);
  if (isSchemeId(chosen)) return themeFor(chosen);
  return themeFor(dark ? 'solid-dark' : 'solid-light');
}

export function useSidebarState() {
  return { sidebarExpanded: useStore(expanded), toggleSidebar };
}

/** Keeps its identity until scheme or sidebar change, so it may stand among a memo's dependencies. */
export function useCashierTheme() {
  const theme = useThemeOnly();
  const sidebarExpanded = useStore(expanded);
  return useMemo(() => ({ theme, setScheme, sidebarExpanded, toggleSidebar }), [theme, sidebarExpanded]);
}
