import type { CatalogItem } from '@meradin/wire/catalog/items';
import { barcodeMatches } from '../scanCode';

/** What had this code before it was deleted, the latest first: most likely the same goods have come again. */
export const deletedWithCode = (code: string, items: readonly CatalogItem[]): CatalogItem | undefined =>
  items
    .filter(
      ({ archived_at, barcode, variants = [] }) =>
        archived_at &&
        [barcode, ...variants.map((size) => size.barcode)].some((own) => barcodeMatches(own, code)),
    )
    .sort((a, b) => (a.archived_at! < b.archived_at! ? 1 : -1))[0];
