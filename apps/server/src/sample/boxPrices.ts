/*
 * Gives the sugar doughnut a lower price from six pieces on.
 */
import { changeItem, items, itemVariants, qtyPriceTiers } from '../catalog/itemRows.ts';
import type { SampleShop } from './samples.ts';

/** Six doughnuts fill a box, which costs less than six single ones. */
export function addBoxPrices({ db }: SampleShop): void {
  const doughnut = db.list(items).find(({ name_localized }) => name_localized['id-ID'] === 'Donat Gula');
  const size = doughnut && db.first(itemVariants, { item_id: doughnut.id });
  // Undefined if either the item or its variant is missing; the catalogue then stays as it is.
  if (!size) return;
  const { id: item_variant_id, item_id } = size;
  // The price is per piece, so a box comes to 60_000.
  db.insert(qtyPriceTiers, {
    item_id,
    item_variant_id,
    min_qty: 6,
    unit_price_minor: 10_000,
    is_active: true,
  });
  changeItem(db, item_id);
}
