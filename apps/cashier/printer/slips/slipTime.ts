import { type AppLang, langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** "23/12/26 14.05": short, and made of what every printer has. */
export function slipTime(at: Date, lang: AppLang): string {
  const day = [at.getDate(), at.getMonth() + 1, at.getFullYear() % 100].map(twoDigits).join('/');
  return `${day} ${clockAt(at, langToLocale(lang))}`;
}
