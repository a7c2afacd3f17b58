import { useEffect } from 'react';
import { useStore } from '../platform/createStore';
import { type AppLocale, langFromLocaleTag, langToLocale } from './lang';
import { dictionaries, ensureLangLoaded, type Translate, translate } from './translate';

interface CustomerWords {
  t: Translate;
  locale: AppLocale;
}

/** The language in which an outlet writes to its customers, whatever the till's is. */
function wordsOf(messageLocale: string | undefined): CustomerWords {
  const lang = langFromLocaleTag(messageLocale);
  return { t: (key, params) => translate(key, lang, params), locale: langToLocale(lang) };
}

// Without a connection another language may not be here: then Indonesian is.
const load = (messageLocale: string | undefined) =>
  ensureLangLoaded(langFromLocaleTag(messageLocale)).catch(() => undefined);

export async function customerWords(messageLocale: string | undefined): Promise<CustomerWords> {
  await load(messageLocale);
  return wordsOf(messageLocale);
}

/** The same for a message that stands ready behind a button. */
export function useCustomerWords(messageLocale: string | undefined): CustomerWords {
  useStore(dictionaries);
  useEffect(() => void load(messageLocale), [messageLocale]);
  return wordsOf(messageLocale);
}
