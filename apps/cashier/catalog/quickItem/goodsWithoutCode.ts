import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { CatalogItem } from '@meradin/wire/catalog/items';

/** Fewer letters would name half the shop. */
const LETTERS = 3;
const AT_MOST = 4;

/** What is listed under such a name and has no barcode yet: most likely the goods that were just scanned. */
export function goodsWithoutCode(
  typed: string,
  items: readonly CatalogItem[],
  isWanted: (item: CatalogItem) => boolean,
): CatalogItem[] {
  const wanted = nameKey(typed);
  if (wanted.length < LETTERS) return [];
  const found: CatalogItem[] = [];
  for (const item of items) {
    if (item.archived_at || !isWanted(item) || hasCode(item)) continue;
    const names = Object.values(item.name_localized).map(nameKey);
    if (names.includes(wanted)) found.unshift(item);
    else if (names.some((name) => name.includes(wanted))) found.push(item);
  }
  return found.slice(0, AT_MOST);
}

const hasCode = ({ barcode, variants }: CatalogItem) =>
  [barcode, ...(variants ?? []).map((size) => size.barcode)].some((code) => code?.trim());
