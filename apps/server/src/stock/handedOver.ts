import type { OrderItemRow } from '../bills/rows.ts';
import { itemChanges } from '../catalog/itemChanges.ts';
import type { ItemRow } from '../catalog/itemRows.ts';
import { smallerBy, unitOf } from '../catalog/sellUnit.ts';
import type { Db } from '../core/store/store.ts';
import type { StockMove } from './ledger.ts';

type Line = Pick<OrderItemRow, 'item_variant_id' | 'quantity'> & Partial<OrderItemRow>;

/**
 * How much of an item a line takes, in the unit in which it is kept by now. A till that was away sells by the one that it
 * knew: the kilo and a half that somebody has carried home isn't a gram and a half.
 */
export function handedOver(db: Db, item: ItemRow, line: Line, at: string): number {
  const { quantity, item_variant_id, weight_unit_label: label } = line;
  const unit = unitOf(item);
  if (label === undefined || label.trim() === unit) return quantity;
  const one =
    smallerBy(label, unit) ?? weighedThen(db, item_variant_id!, at) ?? smallerBy(keptIn(db, item), unit);
  return quantity * (one ?? 1);
}

/** What a piece of an ingredient took, before it was sold by weight: one of the unit that it was kept in. */
const keptIn = (db: Db, { id: item_id }: ItemRow): string =>
  String(db.first(itemChanges, { item_id, field: 'base_unit_label' }, { order: '-changed_at' })?.from ?? '');

/**
 * Between pieces and weight, by the count with which the stock went over to the other unit: the same goods stood there in
 * both. What was sold before it is among that count, whatever it was sold in.
 */
function weighedThen(db: Db, size: string, at: string): number | undefined {
  const [change] = db.select<{ before: number; after: number }>(
    // All of it may have gone over from grams to kilograms since.
    `SELECT (counted - quantity) * COALESCE(source_quantity / counted, 1) AS before, counted AS after
     FROM stock_moves
     WHERE item_variant_id = :size AND kind = 'adjustment' AND counted > 0 AND cost_source IS NULL AND at <= :at
       AND counted - quantity > 0
     ORDER BY at DESC LIMIT 1`,
    { size, at },
  );
  return change && change.after / change.before;
}

/** What was taken in pieces may come back when they are kept by weight: so much of the one is one of the other. */
export function weighsSince(
  db: Db,
  { item_variant_id: size, outlet_id: outlet, at }: Pick<StockMove, 'item_variant_id' | 'outlet_id' | 'at'>,
  until: string,
): number {
  const changes = db.select<{ weight: number }>(
    // Goods may have stood at the other outlets alone.
    `SELECT counted / (counted - quantity) AS weight, MAX(outlet_id = :outlet) FROM stock_moves
     WHERE item_variant_id = :size AND kind = 'adjustment' AND counted > 0 AND cost_source IS NULL
       AND at > :at AND at <= :until AND counted - quantity > 0
     GROUP BY at`,
    { size, outlet, at, until },
  );
  return changes.reduce((product, { weight }) => product * weight, 1);
}
