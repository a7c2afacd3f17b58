import { items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { type LevelRow, nextTurn, type StockMove, stockLevels, stockMoves } from './ledger.ts';
import { catalogCostMicros, costNow } from './unitCosts.ts';
import { worthAfter } from './worth.ts';

/** One costs something else from now on, at every outlet that doesn't know better. */
export function revalue(db: Db, item_variant_id: string, at: string): void {
  for (const level of db.list(stockLevels, { item_variant_id })) follow(db, level, at, 'found');
}

function follow(db: Db, level: LevelRow, at: string, why: 'found' | 'priced'): void {
  const cause = Number(level.quantity) < 0 ? 'sold' : why;
  const worth = worthAfter(db, level, { at, micros: 0, cause });
  if (worth !== level.worth) db.update(stockLevels, level.id, { worth });
}

type TypedCosts = ReadonlyMap<string, number | null>;

/** What one of each size costs as somebody has typed it. */
export const typedCosts = (db: Db, item_id: string): TypedCosts =>
  new Map(
    db
      .list(itemVariants, { item_id })
      .map((size) => [size.id, catalogCostMicros(size, db.get(items, item_id))]),
  );

/** Whoever types another cost means what lies there, too, whatever was paid for it. A form saved as it was means nothing. */
export function revalueTyped(db: Db, item_id: string, before: TypedCosts, at: string): void {
  for (const [item_variant_id, avg_micros] of typedCosts(db, item_id)) {
    if (avg_micros === before.get(item_variant_id)) continue;
    for (const level of avg_micros ? db.list(stockLevels, { item_variant_id }) : []) {
      if (costNow(db, level, level).unit_cost_micros !== avg_micros) {
        const known = { avg_micros, unknown_counted: null, unknown_received: null };
        follow(db, db.update(stockLevels, level.id, known), at, 'priced');
      }
      noteTypedCost(db, level.outlet_id, { item_variant_id, unit_cost_micros: avg_micros, at });
    }
    revalue(db, item_variant_id, at);
  }
}

/** Nothing moved, but whoever works out costs anew has to know that somebody has said one. */
export function noteTypedCost(
  db: Db,
  outlet_id: string,
  said: Pick<StockMove, 'item_variant_id' | 'unit_cost_micros' | 'at'>,
): void {
  const nothing = { kind: 'adjustment', quantity: 0, source_id: said.item_variant_id } as const;
  db.insert(stockMoves, { ...said, ...nothing, outlet_id, turn: nextTurn(), cost_source: 'catalog' });
}

export const isTypedCost = ({ quantity, source_id, item_variant_id }: StockMove): boolean =>
  quantity === 0 && source_id === item_variant_id;
