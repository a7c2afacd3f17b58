import type { StockSnapshot } from '@meradin/domain/stock/stockSnapshot';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import type { Translate } from '../../../i18n/translate';
import { fmtNum } from '../../../kit/format/money';

/** Below the name of a size: what there is of it, and how many must be taken. */
export function sizeNote(
  t: Translate,
  item: Pick<CatalogItem, 'kind' | 'is_inventory_tracked' | 'min_order_qty'>,
  size: Pick<ItemVariant, 'id' | 'min_order_qty' | 'duration_minutes'>,
  stock: StockSnapshot | undefined,
): { text: string; isShort: boolean } | undefined {
  const parts: string[] = [];
  if (size.duration_minutes) parts.push(t('tiles.minutesTpl', { n: size.duration_minutes }));
  const quantity = item.is_inventory_tracked ? stock?.byVariant.get(size.id) : undefined;
  const isCounted = quantity !== undefined && !stock?.neverCounted && !stock?.uncountedVariants?.has(size.id);
  const minimum = stock?.variantMinimums.get(size.id);
  if (isCounted) {
    parts.push(
      quantity > 0 ? t('variantStock.rowStockTpl', { qty: fmtNum(quantity) }) : t('variantStock.rowOut'),
    );
    if (minimum !== undefined) parts.push(t('variantStock.rowMinTpl', { qty: fmtNum(minimum) }));
  } else if (item.is_inventory_tracked) parts.push(t('variantStock.rowNotCounted'));
  const [own = 0, ofItem = 0] = item.kind === 'weight' ? [] : [size.min_order_qty, item.min_order_qty];
  if (own > 1) parts.push(t('variantMinOrder.rowOwn', { qty: own }));
  else if (ofItem > 1) parts.push(t('variantMinOrder.rowItem', { qty: ofItem }));
  if (parts.length === 0) return undefined;
  return { text: parts.join(' · '), isShort: isCounted && quantity <= (minimum ?? 0) };
}
