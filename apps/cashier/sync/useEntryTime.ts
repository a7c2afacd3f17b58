/*
 * Gives a formatter that stays the same function until the locale changes; the present time is
 * read at each call, not at render.
 */
import { useCallback } from 'react';
import { useLocale } from '../i18n/I18nProvider';
import { clockAt } from '../kit/format/clock';
import { waitingSinceLabel } from './sentLabels';

/** "09.30" for today, "5 Jan 09.30" before. */
export function useEntryTime(): (ms: number) => string {
  const locale = useLocale();
  return useCallback(
    (ms) => waitingSinceLabel(ms, Date.now(), (at) => clockAt(at, locale), locale),
    [locale],
  );
}
