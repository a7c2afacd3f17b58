import { nameKey } from '@meradin/domain/catalog/nameKey';
import { SeedMenuAnswer, SeedMenuRequest } from '@meradin/wire/catalog/starterMenu';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { categories } from './categories.ts';
import { addItem, itemModifierGroups, items, itemVariants, modifierGroups, modifiers } from './itemRows.ts';
import { menuRoutes } from './menuRoutes.ts';
import { itemTaxes } from './newItem.ts';

type Named = { name_id: string; name_en?: string; name_zh?: string };
type Group = SeedMenuRequest['modifier_groups'][number];

const KIND = { fnb: 'menu_item', retail: 'good', service: 'service' } as const;

const namesOf = ({ name_id, name_en, name_zh }: Named) => ({
  'id-ID': name_id.trim(),
  ...(name_en && { 'en-US': name_en.trim() }),
  ...(name_zh && { 'zh-CN': name_zh.trim() }),
});

export const starterMenuRoutes = menuRoutes('starter_menu', (route) => {
  route.post(
    '/v1/onboarding/seed-menu',
    { who: { can: 'menu.item.create' }, body: SeedMenuRequest, answer: SeedMenuAnswer },
    ({ db, body }) => {
      if (!db.list(outlets).some(({ vertical }) => vertical === body.vertical))
        refuse(422, 'vertical_mismatch');
      const taken = new Set(
        db
          .list(items)
          .filter(({ archived_at }) => !archived_at)
          .map(({ name_localized }) => nameKey(name_localized['id-ID'])),
      );
      const groupIds = new Map<string, string>();
      const groupOf = (key: string) => {
        const group = body.modifier_groups.find((each) => each.key === key);
        if (!group) return refuse(400, 'invalid_request', { fields: ['modifier_group_keys'] });
        const id = groupIds.get(key) ?? addGroup(db, group);
        groupIds.set(key, id);
        return id;
      };
      let created_count = 0;
      for (const item of body.items) {
        const {
          category,
          category_en,
          category_zh,
          price_minor: unit_price_minor,
          modifier_group_keys = [],
          apply_ppn,
          apply_pb1,
        } = item;
        if (taken.has(nameKey(item.name_id))) continue;
        taken.add(nameKey(item.name_id));
        const { id } = addItem(db, {
          name_localized: namesOf(item),
          kind: KIND[body.vertical],
          category_id:
            category && categoryNamed(db, { name_id: category, name_en: category_en, name_zh: category_zh }),
          unit_price_minor,
          is_sellable: true,
          apply_ppn,
          apply_pb1,
          ...itemTaxes(db),
        });
        db.insert(itemVariants, { item_id: id, unit_price_minor });
        for (const key of new Set(modifier_group_keys)) {
          db.insert(itemModifierGroups, { item_id: id, group_id: groupOf(key) });
        }
        created_count += 1;
      }
      return { created_count, skipped_count: body.items.length - created_count };
    },
  );
});

function categoryNamed(db: Db, names: Named): string {
  const all = db.list(categories, {}, { order: 'display_order' });
  const known = all.find(({ name_localized }) => nameKey(name_localized['id-ID']) === nameKey(names.name_id));
  if (known) return known.id;
  const display_order = (all.at(-1)?.display_order ?? 0) + 1;
  return db.insert(categories, { name_localized: namesOf(names), display_order }).id;
}

/** One that an earlier pick has made is used again. */
function addGroup(db: Db, { required, selection_min, selection_max, options, ...group }: Group): string {
  const all = db.list(modifierGroups);
  const known = all.find(({ name_localized }) => nameKey(name_localized['id-ID']) === nameKey(group.name_id));
  if (known) return known.id;
  const { id } = db.insert(modifierGroups, {
    name_localized: namesOf(group),
    is_required: required,
    selection_min,
    selection_max,
    display_order: all.length + 1,
  });
  for (const [at, option] of options.entries()) {
    db.insert(modifiers, {
      group_id: id,
      name_localized: namesOf(option),
      price_delta_minor: option.price_delta,
      display_order: at + 1,
    });
  }
  return id;
}
