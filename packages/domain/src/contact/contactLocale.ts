/** The languages customers are written to. */
export type ContactLocale = 'id' | 'en' | 'zh';

/** How each of them writes dates and numbers. */
export const LOCALES = { id: 'id-ID', en: 'en-US', zh: 'zh-CN' } as const satisfies Record<
  ContactLocale,
  string
>;

export function contactLocale(languageTag: string | null): ContactLocale {
  const tag = (languageTag ?? '').toLowerCase();
  if (tag.startsWith('en')) return 'en';
  return tag.startsWith('zh') ? 'zh' : 'id';
}
