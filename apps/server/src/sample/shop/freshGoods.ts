/*
 * Books a purchase order, expected today, for goods that addGoods has put on the shelves. A line
 * finds its item by the Indonesian name and takes the first variant, so both names must match
 * goods.ts.
 */
import { items, itemVariants } from '../../catalog/itemRows.ts';
import { dayAt } from '../../stock/batches.ts';
import { addOrder } from '../../stock/purchaseOrders.ts';
import { suppliers } from '../../stock/suppliers.ts';
import type { SampleShop } from '../sampleShop.ts';

/** Chickens and melons that come today: ordered by weight, and counted when they are here. */
export function addFreshGoods({ db, outlet, now }: SampleShop): void {
  // The price is per kilogram: 14 kg at 52,000 make a subtotal of 728,000.
  const line = (name: string, kilograms: number, price: number) => {
    const item = db.list(items).find(({ name_localized }) => name_localized['id-ID'] === name)!;
    const { id: item_variant_id } = db.first(itemVariants, { item_id: item.id })!;
    return { item_variant_id, quantity_ordered: String(kilograms), line_subtotal: kilograms * price };
  };
  addOrder(db, {
    outlet_id: outlet.id,
    supplier_id: db.insert(suppliers, { name: 'Tani Segar' }).id,
    po_number: 'PO-0031',
    expected_at: dayAt(db, outlet.id, now.toISOString()),
    lines: [line('Ayam Kampung', 14, 52_000), line('Melon', 10, 15_000)],
  });
}
