/*
 * Prepares lookups of options and option groups for a set of bill lines, and returns a function
 * that sums up the options of one line. Options that cost extra count in full, while those that
 * lower the price count only through the groups of the line's item and up to each group's limit.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import type { OrderItemRow } from '../bills/rows.ts';
import { itemModifierGroups, modifierGroups, modifiers } from '../catalog/itemRows.ts';
import { lookUp, lookUpBy } from '../core/store/lookUp.ts';
import type { Db } from '../core/store/store.ts';

/**
 * What the options of a line add to its price. Those that make a dish cheaper count only where the menu offers them, and as
 * often as guests may choose.
 */
export function optionPrices(db: Db, lines: readonly OrderItemRow[]): (line: OrderItemRow) => number {
  const itemIds = lines.map(({ item_id }) => item_id);
  const optionOf = lookUp(db, modifiers, lines, ({ modifier_ids = [] }) => modifier_ids);
  const groupsOf = lookUpBy(db, itemModifierGroups, 'item_id', itemIds);
  const groupOf = lookUp(db, modifierGroups, itemIds.flatMap(groupsOf), ({ group_id }) => group_id);
  const chosen = ({ modifier_ids = [], modifier_quantities, item_variant_id }: OrderItemRow) =>
    [...new Set(modifier_ids)].map((id) => {
      const option = optionOf(id);
      const price = option?.size_overrides?.[item_variant_id ?? ''] ?? option?.price_delta_minor ?? 0;
      // A repeated id counts once, with the quantity at its first position; a missing quantity
      // means 1 and a negative one 0.
      const count = Math.max(0, modifier_quantities?.[modifier_ids.indexOf(id)] ?? 1);
      return { price, count, groupId: option?.group_id };
    });
  return (line) => {
    const all = chosen(line);
    const dearer = all.filter(({ price }) => price > 0).map(({ price, count }) => price * count);
    const cheaper = groupsOf(line.item_id).flatMap(({ group_id }) => {
      let left = groupOf(group_id)?.selection_max ?? 0;
      return all
        .filter(({ price, groupId }) => price < 0 && groupId === group_id)
        .sort((a, b) => a.price - b.price)
        .map(({ price, count }) => {
          const times = Math.min(left, count);
          left -= times;
          return price * times;
        });
    });
    return addAmounts([...dearer, ...cheaper]);
  };
}
