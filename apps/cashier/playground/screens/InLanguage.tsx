/*
 * Gives its children a translate function bound to the wanted language, once the texts of that
 * language are loaded.
 */
import { type ReactNode, useContext, useEffect, useMemo, useState } from 'react';
import { I18nContext } from '../../i18n/I18nProvider';
import type { AppLang } from '../../i18n/lang';
import { ensureLangLoaded, isLangLoaded, type Translate, translate } from '../../i18n/translate';

/** Shows its children in another language, while the till keeps its own. */
export function InLanguage({ lang, children }: { lang: AppLang; children: ReactNode }) {
  const { setLang } = useContext(I18nContext);
  // A language that is already there shows at the first drawing, without an empty one before it.
  const [loaded, setLoaded] = useState<AppLang | null>(isLangLoaded(lang) ? lang : null);
  useEffect(() => {
    let isWanted = true;
    void ensureLangLoaded(lang).then(
      () => isWanted && setLoaded(lang),
      () => undefined,
    );
    return () => {
      // An answer for a language that is no longer wanted mustn't replace the later choice.
      isWanted = false;
    };
  }, [lang]);
  const value = useMemo(
    () => ({ lang, setLang, t: ((key, values) => translate(key, lang, values)) as Translate }),
    [lang, setLang],
  );
  // Until the new language has come, and also if it fails to, nothing is drawn. The children are
  // unmounted meanwhile and begin anew.
  return loaded === lang && <I18nContext value={value}>{children}</I18nContext>;
}
