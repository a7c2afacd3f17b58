import { createStore, useStore } from '../../platform/createStore';
import type { SchemeId } from './cashierTheme';
import { type PhoneTheme, phonePalette } from './phonePalettes';
import { themeFor } from './schemes';
import { readTheme, subscribeTheme } from './useTheme';

const applied = createStore<SchemeId>(readTheme().scheme, 'device');

/** The phone's tokens as they are now: read them while rendering, never keep them. */
export const PT: PhoneTheme = { ...phonePalette(applied.get()) };

const phoneScheme = applied.get;

// Upright tablets show parts of the phone, too, without its frame around them.
subscribeTheme(() => {
  const { scheme } = readTheme();
  if (scheme === phoneScheme()) return;
  Object.assign(PT, phonePalette(scheme));
  applied.set(scheme);
});

export const phoneDark = () => themeFor(phoneScheme()).dark;

export const usePhoneTheme = (): PhoneTheme => phonePalette(useStore(applied));

/** Styles made of the phone's tokens. Called once as the module loads; the getter is called while rendering. */
export function themedStyles<Styles>(make: (tokens: PhoneTheme) => Styles): () => Styles {
  let madeFor: SchemeId | undefined;
  let styles: Styles;
  return () => {
    if (madeFor !== phoneScheme()) {
      madeFor = phoneScheme();
      styles = make(phonePalette(madeFor));
    }
    return styles;
  };
}
