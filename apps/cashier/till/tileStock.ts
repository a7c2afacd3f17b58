import type { InventoryLevel } from '@meradin/wire/inventory';
import type { MenuProduct } from './menu';

/** How many are left, when that is worth saying. */
export type TileStock = 'plenty' | 'out' | number;

/** Something that nobody has counted is never sold out. */
export function tileStockOf(
  product: Pick<MenuProduct, 'tempOutUntil' | 'isInventoryTracked'>,
  levels: readonly InventoryLevel[] = [],
  now = Date.now(),
): TileStock {
  if (product.tempOutUntil && Date.parse(product.tempOutUntil) > now) return 'out';
  if (!product.isInventoryTracked) return 'plenty';
  const counted = levels.filter((level) => !level.never_counted);
  if (!counted.length || counted.length < levels.length) return 'plenty';
  const left = counted.reduce((sum, { quantity }) => sum + Number(quantity), 0);
  if (left <= 0) return 'out';
  const threshold = counted.reduce((sum, level) => sum + (level.reorder_threshold ?? 0), 0);
  return left <= threshold ? left : 'plenty';
}
