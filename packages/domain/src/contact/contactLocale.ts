/** The languages customers are written to. */
export type ContactLocale = 'id' | 'en' | 'zh';

export function contactLocale(languageTag: string | null): ContactLocale {
  const tag = (languageTag ?? '').toLowerCase();
  if (tag.startsWith('en')) return 'en';
  return tag.startsWith('zh') ? 'zh' : 'id';
}
