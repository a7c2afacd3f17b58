/*
 * Adds two items with special selling rules: a fish sold by weight with a choice of cooking, and a
 * snack with a minimum quantity. The choice is a modifier group tied to the fish alone. Both items
 * get a variant at their own price.
 */
import {
  addItem,
  itemModifierGroups,
  itemVariants,
  modifierGroups,
  modifiers,
} from '../../catalog/itemRows.ts';
import type { SampleShop } from '../sampleShop.ts';

const names = (id: string, en: string, zh: string) => ({ 'id-ID': id, 'en-US': en, 'zh-CN': zh });

/** Fish by weight, grilled for a price of its own, and something that is sold from three on. */
export function addGrill({ db }: SampleShop): void {
  // Required with a minimum and maximum of 1 means exactly one way of cooking is chosen. Frying
  // adds nothing, grilling adds 5,000.
  const { id: group_id } = db.insert(modifierGroups, {
    name_localized: names('Cara masak', 'Cooking', '做法'),
    is_required: true,
    selection_min: 1,
    selection_max: 1,
    display_order: 1,
  });
  const ways = [
    { name_localized: names('Goreng', 'Fried', '油炸'), price_delta_minor: 0 },
    { name_localized: names('Bakar kecap', 'Grilled with soy', '酱油烤'), price_delta_minor: 5_000 },
  ];
  for (const [at, way] of ways.entries()) {
    db.insert(modifiers, { group_id, display_order: at + 1, ...way });
  }
  const fish = addItem(db, {
    name_localized: names('Gurame segar', 'Fresh gourami', '鲜长丝鲈'),
    kind: 'weight',
    weight_unit_label: 'ons',
    unit_price_minor: 12_000,
    is_sellable: true,
  });
  db.insert(itemModifierGroups, { item_id: fish.id, group_id });
  // Three pieces are the least that can be ordered, 12,000 at 4,000 each.
  const risoles = addItem(db, {
    name_localized: names('Risoles', 'Risoles', '炸春饼'),
    kind: 'menu_item',
    unit_price_minor: 4_000,
    min_order_qty: 3,
    is_sellable: true,
  });
  for (const { id: item_id, unit_price_minor } of [fish, risoles]) {
    db.insert(itemVariants, { item_id, unit_price_minor });
  }
}
