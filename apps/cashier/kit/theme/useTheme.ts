import { useMemo, useSyncExternalStore } from 'react';
import { Appearance } from 'react-native';
import {
  peekRawPref,
  removePref,
  setStrPref,
  subscribeRawPref,
  useRawPref,
} from '../../api/outlet/settingsPrefs';
import { allOf } from '../../platform/allOf';
import { createStore, useStore } from '../../platform/createStore';
import type { CashierTheme, SchemeId } from './cashierTheme';
import { isSchemeId, themeFor } from './schemes';

const SCHEME_PREF = 'displayCashier.scheme';

const systemIsDark = createStore(Appearance.getColorScheme() === 'dark', 'device');
Appearance.addChangeListener(({ colorScheme }) => systemIsDark.set(colorScheme === 'dark'));

const expanded = createStore(false, 'device');
const toggleSidebar = () => expanded.set((now) => !now);

/** One scheme for the whole device, which keeps it. */
export const setScheme = (scheme: SchemeId) => setStrPref(SCHEME_PREF, scheme);

/** Null follows the device. */
export function useSchemeChoice(): [SchemeId | null, (scheme: SchemeId | null) => void] {
  const chosen = useRawPref(SCHEME_PREF);
  return [isSchemeId(chosen) ? chosen : null, chooseScheme];
}
const chooseScheme = (scheme: SchemeId | null) => (scheme ? setScheme(scheme) : removePref(SCHEME_PREF));

/** The chosen scheme; until someone chooses, the till is as light or dark as its system. */
export function readTheme(): CashierTheme {
  const chosen = peekRawPref(SCHEME_PREF);
  if (isSchemeId(chosen)) return themeFor(chosen);
  return themeFor(systemIsDark.get() ? 'solid-dark' : 'solid-light');
}

export function subscribeTheme(listener: () => void): () => void {
  const ends = [systemIsDark.subscribe(listener), subscribeRawPref(SCHEME_PREF, listener)];
  return allOf(ends);
}

/** Every text on the screen asks. */
export const useThemeOnly = (): CashierTheme => useSyncExternalStore(subscribeTheme, readTheme);

export function useSidebarState() {
  return { sidebarExpanded: useStore(expanded), toggleSidebar };
}

/** Keeps its identity until scheme or sidebar change, so it may stand among a memo's dependencies. */
export function useCashierTheme() {
  const theme = useThemeOnly();
  const sidebarExpanded = useStore(expanded);
  return useMemo(() => ({ theme, setScheme, sidebarExpanded, toggleSidebar }), [theme, sidebarExpanded]);
}
