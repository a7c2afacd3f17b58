import { isTempOutActive } from '@meradin/domain/catalog/availability';
import type { InventoryLevel } from '@meradin/wire/stock/inventory';
import type { CatalogProduct } from '../../catalog/catalogProduct';

export interface TileStock {
  /** Switched off for now: a tap adds nothing. */
  off: boolean;
  /** How many there are, where that is worth saying. */
  left?: number;
}

const PLENTY: TileStock = { off: false };
const OFF: TileStock = { off: true, left: 0 };

/** Something that nobody has counted is never sold out, and a wrong count never stops a sale. */
export function tileStockOf(
  product: Pick<CatalogProduct, 'tempOutUntil' | 'isInventoryTracked'>,
  levels: readonly InventoryLevel[] = [],
): TileStock {
  if (isTempOutActive(product.tempOutUntil)) return OFF;
  if (!product.isInventoryTracked || !levels.length) return PLENTY;
  if (levels.some((level) => level.never_counted)) return PLENTY;
  const left = levels.reduce((sum, { quantity }) => sum + Number(quantity), 0);
  const threshold = levels.reduce((sum, level) => sum + (level.reorder_threshold ?? 0), 0);
  return left <= Math.max(0, threshold) ? { off: false, left: Math.max(0, left) } : PLENTY;
}
