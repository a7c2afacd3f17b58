import { useSyncExternalStore } from 'react';
import { createStore } from '../../platform/createStore';
import type { SchemeId } from './cashierTheme';
import { type PhoneTheme, phonePalette } from './phonePalettes';
import { themeFor } from './schemes';

let applied: SchemeId = 'solid-light';
const told = createStore<SchemeId>(applied);

/** The phone's tokens as they are now: read them while rendering, never keep them. */
export const PT: PhoneTheme = { ...phonePalette(applied) };

export const phoneScheme = () => applied;

export function applyPhoneScheme(scheme: SchemeId): void {
  if (scheme === applied) return;
  applied = scheme;
  Object.assign(PT, phonePalette(scheme));
  // The phone's root calls this while it renders, when no other component may be told to draw anew.
  queueMicrotask(() => told.set(applied));
}

export const phoneDark = () => themeFor(applied).dark;

export const usePhoneTheme = (): PhoneTheme =>
  phonePalette(useSyncExternalStore(told.subscribe, phoneScheme, phoneScheme));

/** Styles made of the phone's tokens. Called once as the module loads; the getter is called while rendering. */
export function themedStyles<Styles>(make: (tokens: PhoneTheme) => Styles): () => Styles {
  let madeFor: SchemeId | undefined;
  let styles: Styles;
  return () => {
    if (madeFor !== applied) {
      styles = make(phonePalette(applied));
      madeFor = applied;
    }
    return styles;
  };
}
