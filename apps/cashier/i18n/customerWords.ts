import { type AppLocale, langFromLocaleTag, langToLocale } from './lang';
import { ensureLangLoaded, type Translate, translate } from './translate';

/** The language in which an outlet writes to its customers, whatever the till's is. */
export async function customerWords(
  messageLocale: string | undefined,
): Promise<{ t: Translate; locale: AppLocale }> {
  const lang = langFromLocaleTag(messageLocale);
  // Without a connection it may not be here: then Indonesian is.
  await ensureLangLoaded(lang).catch(() => undefined);
  return { t: (key, params) => translate(key, lang, params), locale: langToLocale(lang) };
}
