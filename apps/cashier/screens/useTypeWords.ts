import { useEffect } from 'react';
import { typeCopy, useTypeSetups } from '../api/outlet/typeSetups';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { LANG_ORDER, langToLocale } from '../i18n/lang';
import { setCopyOverlay } from '../i18n/translate';

/** The till of a laundry speaks of washes: the words of its type of business take the place of the usual ones. */
export function useTypeWords(): void {
  const setups = useTypeSetups();
  const type = useTillOutlet()?.business_type;
  useEffect(() => {
    const copy = setups && typeCopy(type);
    if (!copy) return;
    const wordsIn = (locale: string) =>
      Object.fromEntries(
        Object.entries(copy).flatMap(([key, texts]) => (texts[locale] ? [[key, texts[locale]]] : [])),
      );
    setCopyOverlay(Object.fromEntries(LANG_ORDER.map((lang) => [lang, wordsIn(langToLocale(lang))])));
    return () => setCopyOverlay(null);
  }, [setups, type]);
}
