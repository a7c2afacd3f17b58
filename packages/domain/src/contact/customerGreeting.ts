import type { ContactLocale } from './contactLocale.ts';
import { shorten } from './shorten.ts';

const NAME_WORD_MAX = 40;

/** Whoever gave a name with one of these wants to be called by it, not "Kak". */
const HONORIFICS = new Set('pak bapak bu ibu kak mas mbak bang koh ko cik ci tante om'.split(' '));

/** How a message addresses the customer: "Kak Sari", "Bu Rina", "Sari", or a stand-in without a name. */
export function customerGreeting(locale: ContactLocale, name: string | null): string {
  const [first, second] = (name ?? '')
    .split(/\s+/)
    .map((word) => shorten(word, NAME_WORD_MAX))
    .filter((word) => word !== '');
  if (locale === 'en') return first ?? 'there';
  if (locale === 'zh') return first ?? '顾客';
  if (first === undefined) return 'Kak';
  if (!HONORIFICS.has(first.toLowerCase())) return `Kak ${first}`;
  return second === undefined ? first : `${first} ${second}`;
}
