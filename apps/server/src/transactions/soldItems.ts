import type { OrderItemRow } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';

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

type Weighed = Pick<RowOf<typeof items>, 'kind' | 'weight_unit_label'>;

/** Undefined for what isn't sold by weight. */
export const weightUnitOf = (item: Weighed | undefined): string | undefined =>
  item?.kind === 'weight' ? item.weight_unit_label || 'gram' : undefined;
