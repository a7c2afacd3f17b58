import { BundleSlot, BundleSlotOption } from '@meradin/wire/catalog/bundleSlots';
import { IdOf } from '@meradin/wire/fields';
import Type from 'typebox';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';
import { table } from '../core/store/table.ts';
import { itemVariants } from './itemRows.ts';

const { options: _options, ...slotFields } = BundleSlot.properties;
const { id, item_variant_id, upcharge_minor, display_order } = BundleSlotOption.properties;

export const slots = table('bundle_slots', Type.Object({ ...slotFields, item_id: IdOf('items') }), {
  indexes: [['item_id']],
});
export const slotOptions = table(
  'bundle_slot_options',
  Type.Object({ id, slot_id: IdOf('bundle_slots'), item_variant_id, upcharge_minor, display_order }),
  { indexes: [['slot_id']] },
);

/** What comes with packages, in order, without the sizes that are gone. All packages when no ids are given. */
export function bundleSlotsOf(db: Db, itemIds?: string[]): (itemId: string) => BundleSlot[] {
  const found = db.list(slots, itemIds ? { item_id: itemIds } : {}, { order: 'display_order' });
  const slotIds = found.map((slot) => slot.id);
  const optionsOf = lookUpBy(db, slotOptions, 'slot_id', slotIds);
  const offered = slotIds.flatMap(optionsOf);
  const sizeOf = lookUp(db, itemVariants, offered, (option) => option.item_variant_id);
  const of = new Map<string, BundleSlot[]>();
  for (const { item_id, ...slot } of found) {
    const options = optionsOf(slot.id)
      .sort((a, b) => a.display_order - b.display_order)
      .flatMap(({ slot_id: _, ...option }) => {
        const size = sizeOf(option.item_variant_id);
        return size && !size.archived_at ? [{ ...option, item_id: size.item_id }] : [];
      });
    of.set(item_id, [...(of.get(item_id) ?? []), { ...slot, options }]);
  }
  return (itemId) => of.get(itemId) ?? [];
}
