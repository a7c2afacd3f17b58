import { pickLocalized } from '@meradin/domain';
import type { CatalogItem } from '@meradin/wire/items';
import { fmtIDR } from '../../kit/format/money';

/** "Es  Teh" and "es teh" are one name to whoever reads the menu. */
export const normalizeItemName = (name: string): string =>
  name.trim().replace(/\s+/g, ' ').toLocaleLowerCase('id-ID');

export function sameNameItems(name: string, items: readonly CatalogItem[]): CatalogItem[] {
  const wanted = normalizeItemName(name);
  if (!wanted) return [];
  return items.filter(
    ({ archived_at, name_localized }) =>
      !archived_at && Object.values(name_localized).some((other) => normalizeItemName(other) === wanted),
  );
}

export const sameNameLine = (item: CatalogItem, category: string): string =>
  [
    pickLocalized(item.name_localized, 'id-ID', ''),
    category,
    item.unit_price_minor > 0 && fmtIDR(item.unit_price_minor),
  ]
    .filter(Boolean)
    .join(' · ');
