import { createContext, type ReactNode, useCallback, useContext, useEffect, useMemo, useState } from 'react';
import { useStore } from '../platform/createStore';
import { setPageLanguage } from '../platform/pageLanguage';
import { type AppLang, type AppLocale, langToLocale } from './lang';
import {
  chooseLang,
  copyOverlay,
  currentLang,
  dictionaries,
  ensureLangLoaded,
  getCurrentLangAsync,
  isLangLoaded,
  type Translate,
  translate,
} from './translate';
import { useAllLanguages } from './useAllLanguages';

interface I18n {
  lang: AppLang;
  setLang: (lang: AppLang) => void;
  t: Translate;
}

const outsideProvider = (): never => {
  throw new Error('I18nProvider is missing above this component');
};

/** A screen may supply its own value to a subtree, to preview another language. */
export const I18nContext = createContext<I18n>({ lang: 'ID', setLang: outsideProvider, t: outsideProvider });

/** Storage that hangs must not keep the screens away for longer than this. */
const READY_WITHIN_MS = 1500;

function useChosenLang(): [AppLang, (lang: AppLang) => void, Translate, boolean] {
  const [lang, show] = useState<AppLang>(() => currentLang() ?? 'ID');
  const [ready, setReady] = useState(() => currentLang() !== null);
  const overlay = useStore(copyOverlay);

  useEffect(() => {
    let mounted = true;
    const fallback = setTimeout(() => setReady(true), READY_WITHIN_MS);
    void getCurrentLangAsync().then((decided) => {
      clearTimeout(fallback);
      if (!mounted) return;
      show(currentLang() ?? decided);
      setReady(true);
    });
    return () => {
      mounted = false;
      clearTimeout(fallback);
    };
  }, []);

  const setLang = useCallback((next: AppLang) => {
    chooseLang(next);
    if (isLangLoaded(next)) {
      show(next);
      return;
    }
    void ensureLangLoaded(next).then(
      // Of overlapping switches the last choice wins.
      () => currentLang() === next && show(next),
      () => undefined,
    );
  }, []);

  const dictionary = useStore(dictionaries, (all) => all[lang]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: dictionary and overlay change what `translate` gives
  const t = useMemo<Translate>(
    () => (key, params) => translate(key, lang, params),
    [lang, dictionary, overlay],
  );
  return [lang, setLang, t, ready];
}

export function I18nProvider({ children }: { children: ReactNode }) {
  const [lang, setLang, t, ready] = useChosenLang();
  const value = useMemo(() => ({ lang, setLang, t }), [lang, setLang, t]);
  useEffect(() => setPageLanguage(langToLocale(lang)), [lang]);
  useAllLanguages();
  return ready ? <I18nContext.Provider value={value}>{children}</I18nContext.Provider> : null;
}

export const useT = () => useContext(I18nContext).t;
export const useCurrentLang = () => useContext(I18nContext).lang;
/** In which names, dates and numbers are shown. */
export const useLocale = (): AppLocale => langToLocale(useCurrentLang());
export const useSetLang = () => useContext(I18nContext).setLang;

/** For previews in another language than the screen's, such as the one receipts are printed in. */
export function useLangT(lang: AppLang): Translate {
  const dictionary = useStore(dictionaries, (all) => all[lang]);
  useEffect(() => {
    ensureLangLoaded(lang).catch(() => undefined);
  }, [lang]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a loaded dictionary gives other texts
  return useMemo<Translate>(() => (key, params) => translate(key, lang, params), [lang, dictionary]);
}
