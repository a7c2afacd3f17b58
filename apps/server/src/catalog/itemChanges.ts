import { Id, Nullable, Time } from '@meradin/wire/fields';
import Type from 'typebox';
import type { BusinessCall } from '../core/call.ts';
import { table } from '../core/store/table.ts';
import type { ItemRow, VariantRow } from './itemRows.ts';

/** Who changed what an item or one of its sizes costs, is called or whether it is sold. */
export const itemChanges = table(
  'item_changes',
  Type.Object({
    id: Id,
    item_id: Id,
    /** Missing: of the item itself. */
    item_variant_id: Nullable(Id),
    field: Type.String(),
    from: Type.Unknown(),
    to: Type.Unknown(),
    user_id: Id,
    changed_at: Time,
  }),
  { indexes: [['item_id', 'changed_at']] },
);

const KEPT = ['unit_price_minor', 'wholesale_price_minor', 'name_localized', 'archived_at', 'is_sellable'];

export function noteItemChange(
  { db, user, now }: BusinessCall,
  before: ItemRow | VariantRow,
  after: ItemRow | VariantRow,
): void {
  const [was, is] = [before, after] as Record<string, unknown>[];
  const size = 'item_id' in after ? after : undefined;
  for (const field of KEPT) {
    const [from = null, to = null] = [was![field], is![field]];
    if (JSON.stringify(from) === JSON.stringify(to)) continue;
    db.insert(itemChanges, {
      item_id: size?.item_id ?? after.id,
      item_variant_id: size?.id ?? null,
      ...{ field, from, to },
      user_id: user.id,
      changed_at: now,
    });
  }
}
