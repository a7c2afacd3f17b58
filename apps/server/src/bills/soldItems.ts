import { lookUp } from '../core/lookUp.ts';
import type { Db } from '../core/store.ts';
import { items, itemVariants } from '../itemRows.ts';
import type { OrderItemRow } from './rows.ts';

/** What these lines sold, as the catalog has it now. */
export function soldItems(db: Db, lines: readonly OrderItemRow[]) {
  const itemOf = lookUp(
    db,
    items,
    lines.map((line) => line.item_id),
  );
  const variantOf = lookUp(
    db,
    itemVariants,
    lines.map((line) => line.item_variant_id),
  );
  return { itemOf, variantOf };
}
