import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import type { AppLang } from '../../i18n/lang';
import { currentLang } from '../../i18n/translate';

/**
 * How many there are of something, written as the language does it: "1.334,5", in English "1,334.5". Money and measured
 * goods keep their points, as on paper and pads.
 */
export function fmtCount(value: number, lang: AppLang = currentLang() ?? 'ID'): string {
  const text = formatQtyID(value);
  return lang === 'ID' ? text : text.replace(/[.,]/g, (mark) => (mark === '.' ? ',' : '.'));
}
