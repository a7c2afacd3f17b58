import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { Names } from '@meradin/wire/catalog/items';
import type { BookItem, BookName, MenuBookData } from './bookTypes';

export type BookLang = keyof BookName;

/** One Chinese character. */
export const HAN = /[\u3400-\u9fff]/;
const IDEOGRAPH = /[\u3400-\u9fff\uf900-\ufaff]/;
const CHINESE_TEXT = /[\u3400-\u9fff\uf900-\ufaff\u3000-\u303f\uff00-\uffef]/g;
const AT_START = /^[\s\-–—·/|,.()[\]]+/;
const AT_END = /[\s\-–—·/|,(]+$/;
/** "500g", "1,5 L" */
const AMOUNT = /\d+(?:[.,]\d+)?\s*[a-z]{0,3}\b/gi;
const WORD = /[A-Za-z\u00c0-\u024f]{2,}/;

/** Owners often type the Chinese name into the other fields too, where the book would show it twice. */
export function cleanBookName({ id, en, zh }: BookName): BookName {
  return { id: withoutChinese(id, zh), en: en && withoutChinese(en, zh), zh };
}

function withoutChinese(text: string, zh: string): string {
  if (!zh || !IDEOGRAPH.test(text)) return text;
  const rest = text
    .replace(CHINESE_TEXT, ' ')
    .replace(/\s+/g, ' ')
    .replace(AT_START, '')
    .replace(AT_END, '')
    .trim();
  if (WORD.test(rest.replace(AMOUNT, ''))) return rest;
  return rest ? `${zh} · ${rest}` : zh;
}

export function bookNameOf(names: Names | null | undefined, fallback: string): BookName {
  const text = (...locales: string[]) => locales.map((locale) => names?.[locale]?.trim()).find(Boolean) ?? '';
  return cleanBookName({
    id: pickLocalized(names, 'id-ID', fallback),
    en: text('en-US', 'en'),
    zh: text('zh-CN', 'zh'),
  });
}

export const bookHasChinese = ({ sections }: Pick<MenuBookData, 'sections'>): boolean =>
  sections.some(({ n, items }) => HAN.test(n.zh) || items.some((item) => HAN.test(item.n.zh)));

/** A text of the book in the language that its reader chose. */
export const nameIn = (name: BookName, lang: BookLang): string => tileFace({ n: name }, lang).text;

/** What a dish is called, and whether that is Chinese, which takes another face. */
export function tileFace({ n }: Pick<BookItem, 'n'>, lang: BookLang): { text: string; zh: boolean } {
  if (lang === 'zh' && HAN.test(n.zh)) return { text: n.zh, zh: true };
  return { text: (lang === 'en' && n.en) || n.id, zh: false };
}
