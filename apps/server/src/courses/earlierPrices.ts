import { itemChanges } from '../catalog/itemChanges.ts';
import { itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';

/** What the fee of a course was before it changed, and until which day; the oldest first. */
export function earlierPrices(
  db: Db,
  item_id: string,
  outlet: Parameters<typeof businessDate>[0],
): { until: string; price: number }[] {
  const [size] = db.list(itemVariants, { item_id });
  return db
    .list(itemChanges, { item_id, field: 'unit_price_minor' }, { order: 'changed_at' })
    .filter(({ item_variant_id: of }) => of === null || of === size?.id)
    .flatMap(({ from, changed_at }) =>
      typeof from === 'number' ? { until: businessDate(outlet, changed_at), price: from } : [],
    );
}
