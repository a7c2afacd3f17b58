import { quantityText } from '../bills/lines.ts';
import type { Db } from '../core/store/store.ts';
import { stockBatches } from './batches.ts';
import { countEntries } from './countFigures.ts';
import { endedShelves } from './endedShelves.ts';
import { type LevelRow, stockLevels, stockMoves } from './ledger.ts';
import { productionRuns } from './recipes/productionRows.ts';

/**
 * Some sizes are kept in another unit from now on, of which `smaller` are in one of before. Nothing has come or left and
 * nobody has counted, so the whole ledger goes over to it: what turns out to have happened before, comes back or is put
 * right later meets one unit only.
 */
export function scaleStock(db: Db, sizes: readonly string[], smaller: number): void {
  const ofSizes = { item_variant_id: sizes };
  const inUnit = (quantity: string) => quantityText(Number(quantity) * smaller);
  db.multiply(stockMoves, ofSizes, {
    quantity: smaller,
    counted: smaller,
    mistyped: smaller,
    put_right: smaller,
    unit_cost_micros: 1 / smaller,
  });
  db.multiply(countEntries, ofSizes, { quantity: smaller });

  const scaled = ({ quantity, variant_min_stock, avg_micros }: LevelRow) => ({
    quantity: inUnit(quantity),
    variant_min_stock: variant_min_stock && Number(inUnit(String(variant_min_stock))),
    avg_micros: avg_micros && Math.round(avg_micros / smaller),
  });
  for (const level of db.list(stockLevels, ofSizes)) db.update(stockLevels, level.id, scaled(level));
  for (const { id } of db.list(stockMoves, { ...ofSizes, kind: 'ended' })) {
    const level = db.find(endedShelves, id)?.level as LevelRow | undefined;
    if (level) db.update(endedShelves, id, { level: { ...level, ...scaled(level) } });
  }
  for (const { id, quantity_remaining, quantity_sold, quantity_missed } of db.list(stockBatches, ofSizes))
    db.update(stockBatches, id, {
      quantity_remaining: inUnit(quantity_remaining),
      quantity_sold: inUnit(quantity_sold),
      quantity_missed: quantity_missed && inUnit(quantity_missed),
    });
  for (const { id, quantity, unit_cost_micros } of db.list(productionRuns, ofSizes))
    db.update(productionRuns, id, {
      quantity: inUnit(quantity),
      unit_cost_micros: unit_cost_micros && Math.round(unit_cost_micros / smaller),
    });
}
