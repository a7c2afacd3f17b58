import type { FreeStock } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { freeStock, getStockMap } from '../../api/stock/stockMap';
import { useT } from '../../i18n/I18nProvider';
import { fmtStock } from '../../kit/format/quantity';
import { weighedUnitOf } from '../../order/weighedUnitOf';
import { useKnownStock } from '../menu/useStock';

/** Undefined where nobody has counted. */
function leftOfSize(item: CatalogItem, stock: FreeStock | undefined, sizeId: string): number | undefined {
  const isCounted =
    item.is_inventory_tracked &&
    !stock?.neverCounted &&
    !stock?.limitedByUnstocked &&
    !stock?.uncountedVariants?.has(sizeId);
  return isCounted ? stock?.byVariant.get(sizeId) : undefined;
}

/** With which size the choice begins: the first one that is there. */
export function firstSizeLeft(item: CatalogItem, sizes: readonly ItemVariant[]): ItemVariant | undefined {
  const stock = freeStock(item.id, getStockMap(getTillOutlet()?.id ?? '').get(item.id));
  return sizes.find(({ id }) => (leftOfSize(item, stock, id) ?? 1) > 0) ?? sizes[0];
}

/** "Stok 0" or "Sisa 3", in the words of the tile: it can still be ordered, but guests hear it before they choose. */
export function useSizesLeft(item: CatalogItem): (sizeId: string) => string {
  const t = useT();
  const stock = freeStock(item.id, useKnownStock().get(item.id));
  return (sizeId) => {
    const left = leftOfSize(item, stock, sizeId);
    if (left === undefined) return '';
    if (left <= 0) return t('till.stockZero');
    const isLow = left <= (stock?.variantMinimums.get(sizeId) ?? 0);
    return isLow ? t('till.leftTpl', { n: fmtStock(left, weighedUnitOf(item)) }) : '';
  };
}
