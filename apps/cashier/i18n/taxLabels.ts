import { type AppLang, isLang } from './lang';
import type { Translate } from './translate';

const PRINTED: Record<string, Record<AppLang, string>> = {
  PAJAK_HIBURAN: { ID: 'Pajak hiburan', EN: 'Entertainment tax', 中: '娱乐税' },
  PPN_BM: { ID: 'PPnBM', EN: 'PPnBM', 中: 'PPnBM' },
  PPN: { ID: 'PPN', EN: 'PPN', 中: 'PPN' },
  PB1: { ID: 'PB1', EN: 'PB1', 中: 'PB1' },
};

/** A tax line is called by its code, perhaps with a rate behind it ("PB1 10%"); others have a name of their own. */
function nameCode(label: string, nameOf: (code: string) => string): string {
  const code = Object.keys(PRINTED).find((each) => label === each || label.startsWith(`${each} `));
  return code ? nameOf(code) + label.slice(code.length) : label;
}

export const taxCodeLabel = (label: string, t: Translate): string =>
  nameCode(label, (code) => t(`tax.code.${code}`));

export const printTaxLabel = (label: string, lang: AppLang): string =>
  nameCode(label, (code) => PRINTED[code]![isLang(lang) ? lang : 'ID']);
