export type AppLang = 'ID' | 'EN' | '中';
export type AppLocale = 'id-ID' | 'en-US' | 'zh-CN';

export const LANG_ORDER: readonly AppLang[] = ['ID', 'EN', '中'];

/** What each is called, in whichever language is chosen. */
export const LANG_NAMES: Record<AppLang, string> = { ID: 'lang.id', EN: 'lang.en', 中: 'lang.zh' };

/** In this order names of items, categories and options are entered and stored. */
export const SUPPORTED_LOCALES: readonly AppLocale[] = ['id-ID', 'en-US', 'zh-CN'];

const LOCALES: Record<AppLang, AppLocale> = { ID: 'id-ID', EN: 'en-US', 中: 'zh-CN' };

export const isLang = (value: unknown): value is AppLang => LANG_ORDER.includes(value as AppLang);

export const langToLocale = (lang: AppLang): AppLocale => LOCALES[lang];

export const nextLang = (lang: string): AppLang =>
  LANG_ORDER[(LANG_ORDER.indexOf(lang as AppLang) + 1) % LANG_ORDER.length] ?? 'ID';

export function langFromLocaleTag(tag?: string | null): AppLang {
  const language = (tag ?? '').trim().toLowerCase().split(/[-_]/, 1)[0];
  if (language === 'en') return 'EN';
  return language === 'zh' ? '中' : 'ID';
}

export interface LocaleSources {
  platform: string;
  languages?: readonly string[];
  language?: string;
  intlLocale: () => string | null | undefined;
}

export function deviceLocaleTag(sources: LocaleSources): string | undefined {
  if (sources.platform === 'web') {
    const preferred = sources.languages?.[0]?.trim() || sources.language?.trim();
    if (preferred) return preferred;
  }
  try {
    return sources.intlLocale()?.trim() || undefined;
  } catch {
    return undefined;
  }
}

export interface StartLangFacts {
  saved: string | null | undefined;
  signedInBefore: boolean;
  /** Asked for only when neither a saved choice nor the device's history decides. */
  deviceLocale: () => string | undefined;
  platform: string;
}

export function decideStartLang(facts: StartLangFacts): { lang: AppLang; save: boolean } {
  if (isLang(facts.saved)) return { lang: facts.saved, save: false };
  if (facts.signedInBefore) return { lang: 'ID', save: false };
  const lang = langFromLocaleTag(facts.deviceLocale());
  // Browsers here are often set to English by whoever sold the computer.
  return { lang: lang === 'EN' && facts.platform === 'web' ? 'ID' : lang, save: true };
}
