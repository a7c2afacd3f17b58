import type { CatalogItem } from '@meradin/wire/catalog/items';
import { freeStock } from '../../api/stock/stockMap';
import { useT } from '../../i18n/I18nProvider';
import { fmtStock } from '../../kit/format/quantity';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { useKnownStock } from '../menu/useStock';

/** "Stok 0" or "Sisa 3", in the words of the tile: it can still be ordered, but guests hear it before they choose. */
export function useSizesLeft(item: CatalogItem): (sizeId: string) => string {
  const t = useT();
  const stock = freeStock(item.id, useKnownStock().get(item.id));
  return (sizeId) => {
    const isCounted =
      item.is_inventory_tracked &&
      !stock?.neverCounted &&
      !stock?.limitedByUnstocked &&
      !stock?.uncountedVariants?.has(sizeId);
    const left = isCounted ? stock?.byVariant.get(sizeId) : undefined;
    if (left === undefined) return '';
    if (left <= 0) return t('till.stockZero');
    const isLow = left <= (stock?.variantMinimums.get(sizeId) ?? 0);
    return isLow ? t('till.leftTpl', { n: fmtStock(left, weighedUnitOf(item)) }) : '';
  };
}
