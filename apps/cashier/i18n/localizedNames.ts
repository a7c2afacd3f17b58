import { type AppLang, langToLocale } from './lang';

type Names = Record<string, string>;

/**
 * Lines keep the names of their time as JSON: one text, or a map from locale to name. Older ones hold a plain name.
 */
function readSnapshot(snapshot: string): string | Record<string, unknown> | null {
  try {
    const value: unknown = JSON.parse(snapshot);
    if (typeof value === 'string') return value;
    return value && typeof value === 'object' && !Array.isArray(value)
      ? (value as Record<string, unknown>)
      : null;
  } catch {
    return null;
  }
}

const textsOf = (entries: Record<string, unknown>): Names =>
  Object.fromEntries(
    Object.entries(entries).filter((entry): entry is [string, string] => typeof entry[1] === 'string'),
  );

/** In the language asked for, else in Indonesian, English or whatever there is. */
const bestName = (names: Names, lang: AppLang): string | undefined =>
  names[langToLocale(lang)] || names['id-ID'] || names['en-US'] || Object.values(names).find(Boolean);

export function parseLocalizedNames(snapshot: string | null | undefined): Names | null {
  const value = snapshot ? readSnapshot(snapshot) : null;
  if (!value || typeof value === 'string') return null;
  const names = textsOf(value);
  return Object.keys(names).length ? names : null;
}

/** The name of a line or an option; empty without a snapshot, and the caller then has the plain name. */
export function pickModifierName(snapshot: string | null | undefined, lang: AppLang): string {
  if (!snapshot) return '';
  const value = readSnapshot(snapshot);
  if (typeof value === 'string') return value;
  return (value && bestName(textsOf(value), lang)) || snapshot;
}

/** The names that a kitchen ticket prints below the main one, none of them twice. */
export function pickSecondaryNames(
  mainName: string,
  names: Names | null | undefined,
  locales: readonly string[] | null | undefined,
): string[] {
  const printed = new Set([mainName.trim().toLowerCase()]);
  return (locales ?? []).flatMap((locale) => {
    const name = names?.[locale]?.trim() ?? '';
    if (!name || printed.has(name.toLowerCase())) return [];
    printed.add(name.toLowerCase());
    return [name];
  });
}

/** A variant without a name is the usual one. */
export const UNNAMED_VARIANT: Record<AppLang, string> = { ID: 'Reguler', EN: 'Regular', 中: '标准' };

export function variantFromSnapshot(snapshot: string | null | undefined, lang: AppLang): string | null {
  const value = snapshot ? readSnapshot(snapshot) : null;
  if (!value || typeof value === 'string') return null;
  const names = Object.entries(textsOf(value)).map(([locale, name]) => [locale, name.trim()]);
  return bestName(Object.fromEntries(names), lang) ?? UNNAMED_VARIANT[lang];
}

export function tabLineVariantFields(
  name: string,
  snapshot: string | null | undefined,
  lang: AppLang,
): { name: string; variantLabel?: string } {
  const variantLabel = variantFromSnapshot(snapshot, lang);
  return variantLabel ? { name: `${name} — ${variantLabel}`, variantLabel } : { name };
}
