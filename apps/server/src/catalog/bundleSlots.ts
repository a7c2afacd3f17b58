import {
  BundleSlot,
  BundleSlotList,
  BundleSlotOption,
  ChangeBundleSlot,
  ChangeBundleSlotOption,
  Created,
  NewBundleSlot,
  NewBundleSlotOption,
} from '@meradin/wire/catalog/bundleSlots';
import { Id } from '@meradin/wire/fields';
import Type from 'typebox';
import type { Callers } from '../core/callers.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import { table } from '../core/store/table.ts';
import { items, itemVariants } from './itemRows.ts';
import { menuRoutes, readsMenu } from './menuRoutes.ts';

const { options: _options, ...slotFields } = BundleSlot.properties;
const { id, item_variant_id, upcharge_minor, display_order } = BundleSlotOption.properties;

const slots = table('bundle_slots', Type.Object({ ...slotFields, item_id: Id }), { indexes: [['item_id']] });
const slotOptions = table(
  'bundle_slot_options',
  Type.Object({ id, slot_id: Id, item_variant_id, upcharge_minor, display_order }),
  { indexes: [['slot_id']] },
);

const who: Callers = { can: 'menu.item.edit' };

export const bundleSlotRoutes = menuRoutes('bundle_slots', (route) => {
  route.get(
    '/v1/items/:item_id/bundle-slots',
    { who: readsMenu, answer: BundleSlotList },
    ({ db, params }) => {
      const found = db.list(slots, { item_id: params.item_id }, { order: 'display_order' });
      const optionsOf = lookUpBy(
        db,
        slotOptions,
        'slot_id',
        found.map((slot) => slot.id),
      );
      const offered = found.flatMap((slot) => optionsOf(slot.id));
      const variantOf = lookUp(
        db,
        itemVariants,
        offered.map((option) => option.item_variant_id),
      );
      const itemOf = lookUp(
        db,
        items,
        offered.map((option) => variantOf(option.item_variant_id)?.item_id ?? null),
      );
      return {
        bundle_slots: found.map(({ item_id: _item, ...slot }) => ({
          ...slot,
          options: optionsOf(slot.id)
            .sort((a, b) => a.display_order - b.display_order)
            .map(({ slot_id: _slot, ...option }) => {
              const variant = variantOf(option.item_variant_id);
              const item = itemOf(variant?.item_id ?? null);
              return {
                ...option,
                item_id: item?.id,
                item_name: item?.name_localized['id-ID'],
                variant_sku: variant?.sku,
              };
            }),
        })),
      };
    },
  );

  route.post(
    '/v1/items/:item_id/bundle-slots',
    { who, fromQueue: true, body: NewBundleSlot, answer: Created },
    ({ db, body, params }) => {
      const item = db.get(items, params.item_id);
      const last = db.first(slots, { item_id: item.id }, { order: '-display_order' });
      const next = (last?.display_order ?? -1) + 1;
      return { id: db.insert(slots, { display_order: next, ...body, item_id: item.id }).id };
    },
  );

  route.patch(
    '/v1/bundle-slots/:slot_id',
    { who, fromQueue: true, body: ChangeBundleSlot },
    ({ db, body, params }) => {
      db.update(slots, params.slot_id, body);
    },
  );

  route.delete('/v1/bundle-slots/:slot_id', { who, fromQueue: true }, ({ db, params }) => {
    const slot = db.get(slots, params.slot_id);
    for (const option of db.list(slotOptions, { slot_id: slot.id })) db.remove(slotOptions, option.id);
    db.remove(slots, slot.id);
  });

  route.post(
    '/v1/bundle-slots/:slot_id/options',
    { who, fromQueue: true, body: NewBundleSlotOption, answer: Created },
    ({ db, body, params }) => {
      const slot = db.get(slots, params.slot_id);
      db.get(itemVariants, body.item_variant_id);
      const last = db.first(slotOptions, { slot_id: slot.id }, { order: '-display_order' });
      const next = (last?.display_order ?? -1) + 1;
      return { id: db.insert(slotOptions, { display_order: next, ...body, slot_id: slot.id }).id };
    },
  );

  route.patch(
    '/v1/bundle-slot-options/:option_id',
    { who, fromQueue: true, body: ChangeBundleSlotOption },
    ({ db, body, params }) => {
      db.update(slotOptions, params.option_id, body);
    },
  );

  route.delete('/v1/bundle-slot-options/:option_id', { who, fromQueue: true }, ({ db, params }) => {
    db.remove(slotOptions, db.get(slotOptions, params.option_id).id);
  });
});
