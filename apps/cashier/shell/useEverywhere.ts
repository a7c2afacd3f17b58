import { useCallback } from 'react';
import { useOutlets } from '../api/outlet/useTillOutlet';
import { useT } from '../i18n/I18nProvider';

/** For what belongs to the whole business: with several outlets, a line below the text says that it holds at all of them. */
export function useEverywhere(): (text?: string) => string | undefined {
  const t = useT();
  const hasOthers = useOutlets().length > 1;
  return useCallback(
    (text) => (hasOthers ? [text, t('outletSettings.everywhere')].filter(Boolean).join('\n') : text),
    [t, hasOthers],
  );
}
