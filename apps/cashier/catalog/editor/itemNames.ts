import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { fmtIDR } from '../../kit/format/money';
import { filledTexts } from './itemBodies';
import type { LocaleMap } from './itemDraft';

export function sameNameItems(name: string, items: readonly CatalogItem[]): CatalogItem[] {
  const wanted = nameKey(name);
  if (!wanted) return [];
  return items.filter(
    ({ archived_at, name_localized }) =>
      !archived_at && Object.values(name_localized).some((other) => nameKey(other) === wanted),
  );
}

/** As the item is called in `locale`, unless it is about the name that all share. */
export const sameNameLine = (item: CatalogItem, category: string, locale = 'id-ID'): string =>
  [
    pickLocalized(item.name_localized, locale, ''),
    category,
    item.unit_price_minor > 0 && fmtIDR(item.unit_price_minor),
  ]
    .filter(Boolean)
    .join(' · ');

/** Names by language; undefined without the Indonesian one, which every category has. */
export function quickCreateCategoryNames(id: string, en: string, zh: string): LocaleMap | undefined {
  if (!id.trim()) return undefined;
  return filledTexts({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });
}

/** Another name is read in all languages, until somebody translates it; other capitals leave the translations alone. */
export const renamed = (before: LocaleMap | null | undefined, name: string): LocaleMap => ({
  ...(nameKey(before?.['id-ID']) === nameKey(name) && before),
  'id-ID': name.trim(),
});
