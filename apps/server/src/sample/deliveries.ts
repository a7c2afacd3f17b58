/*
 * Stores two suppliers with a purchase order each, an unpaid invoice, and a cheese that is kept in
 * batches. The cheese is made first, because one of the orders buys more of it. The other goods
 * are found by name and must already be in the catalogue. Dates are counted from now.
 */
import { addItem, items, itemVariants } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import { addToBatch, dayAt } from '../stock/batches.ts';
import { bookCount } from '../stock/ledger.ts';
import { addOrder } from '../stock/purchaseOrders.ts';
import { supplierInvoices } from '../stock/supplierInvoices.ts';
import { suppliers } from '../stock/suppliers.ts';
import type { SampleShop } from './sampleShop.ts';

const DAY_MS = 86_400_000;

/** Goods that are on their way, one delivery of which a part has come, and cheese that won't keep for long. */
export function addDeliveries(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  // Negative days lie in the past: the packaging was expected two days ago.
  const inDays = (days: number) =>
    dayAt(db, outlet.id, new Date(now.getTime() + days * DAY_MS).toISOString());
  const cheese = addCheese(shop, inDays);
  const [dairy, packaging] = ['Sumber Susu', 'Plastik Jaya'].map((name) => db.insert(suppliers, { name }).id);
  // Prices are per pack, but quantities are stored in base units: 3 cartons of 12_000 become
  // 36_000 for 648_000. A factor of 1 means no pack, so no other unit is stored.
  const order = (
    about: { supplier_id: string; po_number: string; expected_at: string },
    lines: [size: string, packs: number, factor: number, label: string, price: number, came?: string][],
  ) =>
    addOrder(db, {
      ...about,
      outlet_id: outlet.id,
      lines: lines.map(([item_variant_id, packs, factor, alt_unit_label, price, quantity_received]) => ({
        item_variant_id,
        quantity_ordered: String(packs * factor),
        line_subtotal: packs * price,
        ...(quantity_received && { quantity_received }),
        ...(factor > 1 && { alt_unit_factor: factor, alt_unit_label }),
      })),
    });
  order({ supplier_id: dairy!, po_number: 'PO-0012', expected_at: inDays(0) }, [
    [sizeOf(db, 'Susu UHT'), 3, 12_000, 'karton', 216_000],
    [sizeOf(db, 'Susu Oat'), 2, 6_000, 'karton', 252_000],
    [cheese, 6, 1, '', 42_000],
  ]);
  // What came is given in base units, not packs: 170 of 4 × 50 = 200 lids.
  order({ supplier_id: packaging!, po_number: 'PO-0009', expected_at: inDays(-2) }, [
    [sizeOf(db, 'Gelas Kertas', '12 oz'), 6, 50, 'slop', 32_500],
    [sizeOf(db, 'Tutup Gelas'), 4, 50, 'slop', 12_500, '170'],
  ]);
  // The total is that of the packaging order: 6 × 32_500 + 4 × 12_500.
  const bill = {
    outlet_id: outlet.id,
    supplier_id: packaging!,
    invoice_number: 'PJ-2231',
    total_minor: 245_000,
    due_date: inDays(3),
  };
  db.insert(supplierInvoices, { ...bill, status: 'open', paid_minor: 0 });
}

function addCheese({ db, outlet, now }: SampleShop, inDays: (days: number) => string): string {
  const cheese = addItem(db, {
    name_localized: { 'id-ID': 'Keju Cheddar', 'en-US': 'Cheddar', 'zh-CN': '切达奶酪' },
    kind: 'good',
    unit_price_minor: 0,
    unit_cost_minor: 42_000,
    is_sellable: false,
    is_inventory_tracked: true,
    tracks_batches: true,
    base_unit_label: 'pcs',
    reorder_threshold: 4,
  });
  const { id } = db.insert(itemVariants, {
    item_id: cheese.id,
    unit_price_minor: 0,
    unit_cost_minor: 42_000,
  });
  const shelf = { outlet_id: outlet.id, item_variant_id: id };
  const at = now.toISOString();
  // The count must equal the sum of the batches below, 3 + 4.
  bookCount(db, { ...shelf, counted: 7, at });
  // Micros are millionths, so this is the same 42_000 as the item's cost.
  const about = { unit_cost_micros: 42_000_000_000, received_at: at };
  addToBatch(db, shelf, { ...about, batch_code: 'K-117', expiry_date: inDays(5) }, 3);
  addToBatch(db, shelf, { ...about, batch_code: 'K-118', expiry_date: inDays(75) }, 4);
  return id;
}

/** By the names of the sample's own ingredients. */
function sizeOf(db: Db, name: string, size?: string): string {
  const item = db.list(items).find(({ name_localized }) => name_localized['id-ID'] === name)!;
  const sizes = db.list(itemVariants, { item_id: item.id });
  // Without a size the first variant is taken. An unknown name or size throws, so a mismatch shows
  // up at once.
  return sizes.find(({ name_localized }) => !size || name_localized?.['id-ID'] === size)!.id;
}
