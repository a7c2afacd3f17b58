type Texts = Readonly<Record<string, string>>;

const isFilled = (text: string | undefined): text is string => Boolean(text?.trim());

/** The text for a locale, else that of Indonesian, English or whatever language has one. */
export function pickLocalized(texts: Texts | null | undefined, locale: string, fallback: string): string {
  if (!texts) return fallback;
  const wanted = texts[locale];
  if (isFilled(wanted)) return wanted;
  return [texts['id-ID'], texts['en-US'], ...Object.values(texts)].find(isFilled) ?? fallback;
}

/** Empty when the item has no name at all. */
export const pickName = (item: { name_localized?: Texts | null }, locale: string): string =>
  pickLocalized(item.name_localized, locale, '');

/** "Kaos Polos L": what is sold, with the name of its size where it has one. */
export const sizedName = (
  item: Texts | null | undefined,
  size: Texts | null | undefined,
  locale: string,
  fallback = '',
): string =>
  [pickLocalized(item, locale, fallback), pickLocalized(size, locale, '')].filter(Boolean).join(' ');

/** "Kaos Polos · L" in each language. */
export const namesWithSize = (names: Texts, size: Texts | null | undefined): Record<string, string> =>
  Object.fromEntries(
    Object.entries(names).map(([locale, name]) => [
      locale,
      [name, size?.[locale] || size?.['id-ID']].filter(Boolean).join(' · '),
    ]),
  );
