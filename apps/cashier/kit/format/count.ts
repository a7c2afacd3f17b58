import { currentLang } from '../../i18n/translate';
import { fmtNum } from './money';

/** How many there are of something, grouped as the language does it: "1.334", in English "1,334". Money keeps its points. */
export function fmtCount(value: number): string {
  const lang = currentLang() ?? 'ID';
  return lang === 'ID' ? fmtNum(value) : fmtNum(value).replaceAll('.', ',');
}
