import { piecesText } from '@meradin/domain/stock/dualUnit';
import type { Names } from '@meradin/wire/catalog/items';
import type { OrderItemRow } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { lookUp } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';

/** What these lines sold, as the catalog has it now. */
export function soldItems(db: Db, lines: readonly OrderItemRow[]) {
  const itemOf = lookUp(db, items, lines, (line) => line.item_id);
  const variantOf = lookUp(db, itemVariants, lines, (line) => line.item_variant_id);
  return { itemOf, variantOf };
}

/** What a line says behind the name: its size, and of what is weighed how many there were, as "2 ekor". */
export function sizeOfLine(
  item: Pick<RowOf<typeof items>, 'dual_unit'> | undefined,
  size: Pick<RowOf<typeof itemVariants>, 'name_localized'> | undefined,
  { pieces }: Pick<OrderItemRow, 'pieces'>,
): Names | undefined {
  const counted = piecesText(item?.dual_unit, pieces);
  const names = Object.entries(size?.name_localized ?? {}).filter(([, name]) => name.trim());
  if (!counted) return size?.name_localized;
  if (names.length === 0) return { 'id-ID': counted };
  return Object.fromEntries(names.map(([locale, name]) => [locale, `${name} · ${counted}`]));
}

type Weighed = Pick<RowOf<typeof items>, 'kind' | 'weight_unit_label'>;

/** Undefined for what wasn't sold by weight, whatever the item is sold by now. */
export function weightUnitOf(line: Pick<OrderItemRow, 'weight_unit_label'>, item: Weighed | undefined) {
  const now = item?.kind === 'weight' ? item.weight_unit_label || 'gram' : undefined;
  return (line.weight_unit_label ?? now) || undefined;
}
