import { useCallback } from 'react';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { clockAt } from '../kit/format/clock';
import { waitingSinceLabel } from './sentLabels';

/** "09.30" for today, "5 Jan 09.30" before. */
export function useEntryTime(): (ms: number) => string {
  const locale = langToLocale(useCurrentLang());
  return useCallback(
    (ms) => waitingSinceLabel(ms, Date.now(), (at) => clockAt(at, locale), locale),
    [locale],
  );
}
