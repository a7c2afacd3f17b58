import { itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { stockLevels } from './ledger.ts';
import { worthAfter } from './worth.ts';

/** One costs something else from now on, at every outlet that doesn't know better. */
export function revalue(db: Db, item_variant_id: string, at: string): void {
  for (const level of db.list(stockLevels, { item_variant_id })) {
    const cause = Number(level.quantity) < 0 ? 'sold' : 'found';
    const worth = worthAfter(db, level, { at, micros: 0, cause });
    if (worth !== level.worth) db.update(stockLevels, level.id, { worth });
  }
}

export function revalueItem(db: Db, item_id: string, at: string): void {
  for (const { id } of db.list(itemVariants, { item_id })) revalue(db, id, at);
}
