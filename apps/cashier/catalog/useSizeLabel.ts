import { useCallback } from 'react';
import { useLocale } from '../i18n/I18nProvider';
import { variantLabel } from './variantLabel';

/** What sizes are called in the language of the screen. */
export function useSizeLabel() {
  const locale = useLocale();
  return useCallback(
    (size: Parameters<typeof variantLabel>[0], at: number, fallback?: string) =>
      variantLabel(size, at, { fallback, locale }),
    [locale],
  );
}
