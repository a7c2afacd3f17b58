import { useCallback } from 'react';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { variantLabel } from './variantLabel';

/** What sizes are called in the language of the screen. */
export function useSizeLabel() {
  const locale = langToLocale(useCurrentLang());
  return useCallback(
    (size: Parameters<typeof variantLabel>[0], at: number, fallback?: string) =>
      variantLabel(size, at, { fallback, locale }),
    [locale],
  );
}
