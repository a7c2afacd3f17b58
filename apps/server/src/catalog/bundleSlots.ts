import { canBeOption, isBundle, validateSlot } from '@meradin/domain/catalog/bundleSlot';
import {
  BundleSlotList,
  ChangeBundleSlot,
  ChangeBundleSlotOption,
  Created,
  NewBundleSlot,
  NewBundleSlotOption,
} from '@meradin/wire/catalog/bundleSlots';
import type { Callers } from '../core/callers.ts';
import { refuse } from '../core/refusal.ts';
import { lookUp } from '../core/store/lookUp.ts';
import { bundleSlotsOf, slotOptions, slots } from './bundleRows.ts';
import { changeItem, items, itemVariants } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const who: Callers = { can: 'menu.item.edit' };

/** Every write says that the package has changed: the tills keep what comes with it in the package itself. */
export const bundleSlotRoutes = menuRoutes('bundle_slots', (route) => {
  route.get(
    '/v1/items/:item_id/bundle-slots',
    { who: readsMenu, answer: BundleSlotList },
    ({ db, params }) => {
      const found = bundleSlotsOf(db, [params.item_id])(params.item_id);
      const options = found.flatMap((slot) => slot.options);
      const itemOf = lookUp(db, items, options, ({ item_id }) => item_id);
      const sizeOf = lookUp(db, itemVariants, options, ({ item_variant_id }) => item_variant_id);
      return {
        bundle_slots: found.map((slot) => ({
          ...slot,
          options: slot.options.map((option) => ({
            ...option,
            item_name: itemOf(option.item_id)?.name_localized['id-ID'],
            variant_sku: sizeOf(option.item_variant_id)?.sku,
          })),
        })),
      };
    },
  );

  route.post(
    '/v1/items/:item_id/bundle-slots',
    { who, fromQueue: 'setup', body: NewBundleSlot, answer: Created },
    ({ db, body, params }) => {
      const item = db.get(items, params.item_id);
      if (!isBundle(item)) refuse(422, 'not_a_bundle');
      refuseInvalid(body);
      const last = db.first(slots, { item_id: item.id }, { order: '-display_order' });
      const next = (last?.display_order ?? -1) + 1;
      changeItem(db, item.id);
      return { id: db.insert(slots, { display_order: next, ...body, item_id: item.id }).id };
    },
  );

  route.patch(
    '/v1/bundle-slots/:slot_id',
    { who, fromQueue: 'setup', body: ChangeBundleSlot },
    ({ db, body, params }) => {
      const slot = db.get(slots, params.slot_id);
      // An order alone says nothing about the rest, which may be as old as the first version.
      if (Object.keys(body).some((field) => ['name', 'min_pick', 'max_pick'].includes(field))) {
        refuseInvalid({ ...slot, ...body });
      }
      db.update(slots, slot.id, body);
      changeItem(db, slot.item_id);
    },
  );

  route.delete('/v1/bundle-slots/:slot_id', { who, fromQueue: 'setup' }, ({ db, params }) => {
    const slot = db.get(slots, params.slot_id);
    for (const option of db.list(slotOptions, { slot_id: slot.id })) db.remove(slotOptions, option.id);
    db.remove(slots, slot.id);
    changeItem(db, slot.item_id);
  });

  route.post(
    '/v1/bundle-slots/:slot_id/options',
    { who, fromQueue: 'setup', body: NewBundleSlotOption, answer: Created },
    ({ db, body, params }) => {
      const slot = db.get(slots, params.slot_id);
      const size = db.get(itemVariants, body.item_variant_id);
      if (size.archived_at || !canBeOption(db.get(items, size.item_id))) refuse(422, 'option_not_allowed');
      const known = db.first(slotOptions, { slot_id: slot.id, item_variant_id: size.id });
      if (known) return { id: known.id };
      const last = db.first(slotOptions, { slot_id: slot.id }, { order: '-display_order' });
      const next = (last?.display_order ?? -1) + 1;
      changeItem(db, slot.item_id);
      return { id: db.insert(slotOptions, { display_order: next, ...body, slot_id: slot.id }).id };
    },
  );

  route.patch(
    '/v1/bundle-slot-options/:option_id',
    { who, fromQueue: 'setup', body: ChangeBundleSlotOption },
    ({ db, body, params }) => {
      const { slot_id } = db.update(slotOptions, params.option_id, body);
      changeItem(db, db.get(slots, slot_id).item_id);
    },
  );

  route.delete('/v1/bundle-slot-options/:option_id', { who, fromQueue: 'setup' }, ({ db, params }) => {
    const { id, slot_id } = db.get(slotOptions, params.option_id);
    db.remove(slotOptions, id);
    changeItem(db, db.get(slots, slot_id).item_id);
  });
});

function refuseInvalid(slot: { name: string; min_pick: number; max_pick: number }): void {
  const { missing } = validateSlot({ name: slot.name, minPick: slot.min_pick, maxPick: slot.max_pick });
  if (missing.length > 0) refuse(422, 'slot_invalid', { details: { missing } });
}
