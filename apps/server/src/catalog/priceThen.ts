import { heldThen } from '@meradin/domain/schedule/heldThen';
import type { Db } from '../core/store/store.ts';
import { itemChanges } from './itemChanges.ts';
import { itemVariants } from './itemRows.ts';

/** What an item with one size cost before each change of its price; the oldest first. */
export function formerPrices(db: Db, item_id: string): { until: string; price: number }[] {
  const [size] = db.list(itemVariants, { item_id });
  return db
    .list(itemChanges, { item_id, field: 'unit_price_minor' }, { order: 'changed_at' })
    .filter(({ item_variant_id: of }) => of === null || of === size?.id)
    .flatMap(({ from, changed_at }) => (typeof from === 'number' ? { until: changed_at, price: from } : []));
}

/** What it costs by now, and what it did at any moment before. */
export function pricesOf(db: Db, item_id: string): (at: string) => number {
  const [size] = db.list(itemVariants, { item_id });
  const former = formerPrices(db, item_id);
  return (at) => heldThen(former, at)?.price ?? size?.unit_price_minor ?? 0;
}
