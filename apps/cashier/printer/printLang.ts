import { peekRawPref, readRawPref, removePref, setStrPref, useRawPref } from '../api/outlet/settingsPrefs';
import { type AppLang, isLang } from '../i18n/lang';
import { ensureLangLoaded, getCurrentLangAsync } from '../i18n/translate';

/** What guests read on paper, whatever the screens speak. */
export type PrintLang = AppLang;

const PRINT_LANG_PREF_KEY = 'receipt.printLang';

const asPrintLang = (stored: string | null): PrintLang | null => (isLang(stored) ? stored : null);

export const effectivePrintLang = async (): Promise<PrintLang> =>
  asPrintLang(await readRawPref(PRINT_LANG_PREF_KEY)) ?? (await getCurrentLangAsync());

/** The same, with its texts loaded. Where that fails, the paper comes all the same. */
export async function loadPrintLang(): Promise<PrintLang> {
  const lang = await effectivePrintLang().catch(() => 'ID' as const);
  await ensureLangLoaded(lang).catch(() => undefined);
  return lang;
}

export const effectivePrintLangSync = (appLang: AppLang): PrintLang =>
  asPrintLang(peekRawPref(PRINT_LANG_PREF_KEY)) ?? appLang;

/** Cooks read what the screens of this till speak. */
export const kitchenPrintLang = (): Promise<PrintLang> => getCurrentLangAsync();

/** Null: as the screens speak. */
export const usePrintLangChoice = (): [PrintLang | null, (lang: PrintLang | null) => void] => [
  asPrintLang(useRawPref(PRINT_LANG_PREF_KEY)),
  (lang) => (lang ? setStrPref(PRINT_LANG_PREF_KEY, lang) : removePref(PRINT_LANG_PREF_KEY)),
];
