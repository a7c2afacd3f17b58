/*
 * Sets up a marketplace shop for the outlet and feeds it five orders through hearOfOrder. The
 * listings go in first, since the order lines name them by external_id and the goods are reached
 * through their variant. The fifth order is told twice, as shipped and then as returned, after the
 * goods for it have been booked in.
 */
import { items, itemVariants } from '../../catalog/itemRows.ts';
import type { Telling } from '../../core/call.ts';
import { hearOfOrder, type OrderNews } from '../../marketplace/hearOfOrder.ts';
import { marketplaceListings, marketplaceShops } from '../../marketplace/rows.ts';
import { bookMove } from '../../stock/ledger.ts';
import type { SampleShop } from '../sampleShop.ts';

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

/**
 * The last column is the Indonesian name of an item on the shelves. Null ties the listing to no
 * variant, which order 4 makes use of.
 */
const LISTINGS: [external_id: string, title: string, price: number, item: string | null][] = [
  ['payung', 'Payung Lipat Otomatis Anti UV', 55_000, 'Payung Lipat'],
  ['kabel', 'Kabel Data Fast Charging 1 m', 29_000, 'Kabel Data'],
  ['powerbank', 'Power Bank 10.000 mAh', 199_000, 'Power Bank'],
  ['tisu', 'Tisu Wajah isi 250', 12_000, 'Tisu'],
  ['gantungan', 'Gantungan Kunci Monas', 15_000, null],
];

/** What people have ordered on a marketplace: an order that is short, one to cancel, and a parcel that came back. */
export function addOnlineOrders({ db, outlet, now }: SampleShop): void {
  const shop = db.insert(marketplaceShops, {
    outlet_id: outlet.id,
    platform: 'fake',
    name: 'Serambi Online',
    is_receiving: true,
  });
  for (const [external_id, title, price_minor, name] of LISTINGS) {
    // A name that matches no item also ends as null and throws nothing, so a renamed item loses
    // its link quietly.
    const item = name && db.list(items).find(({ name_localized }) => name_localized['id-ID'] === name);
    const item_variant_id = item ? db.first(itemVariants, { item_id: item.id })!.id : null;
    db.insert(marketplaceListings, { shop_id: shop.id, external_id, title, price_minor, item_variant_id });
  }
  const at = (ms: number) => new Date(now.getTime() + ms).toISOString();
  // ordered_at lies as many hours before the start as the order's number says, so order 3 is three
  // hours old. The empty publish means that nothing is announced.
  const tell = (number: number, when: string, news: Omit<OrderNews, 'external_order_no' | 'ordered_at'>) => {
    const call: Telling = { db, now: when, publish: () => {} };
    const external_order_no = `TC${String(number).padStart(6, '0')}`;
    hearOfOrder(call, shop, { external_order_no, ordered_at: at(-number * HOUR_MS), ...news });
  };
  // Asks for three umbrellas, where addGoods counted two.
  tell(1, at(0), {
    status: 'to_pack',
    ship_by_at: at(4 * HOUR_MS),
    buyer_city: 'Depok',
    buyer_note: 'Tolong warna biru semua',
    lines: [{ external_id: 'payung', quantity: 3 }],
  });
  tell(2, at(0), {
    status: 'to_pack',
    ship_by_at: at(21 * HOUR_MS),
    buyer_city: 'Bandung',
    cod: true,
    lines: [
      { external_id: 'kabel', quantity: 1 },
      { external_id: 'tisu', quantity: 2 },
    ],
  });
  tell(3, at(0), {
    status: 'to_pack',
    ship_by_at: at(30 * HOUR_MS),
    buyer_city: 'Bekasi',
    cancel_requested: true,
    lines: [{ external_id: 'kabel', quantity: 1 }],
  });
  tell(4, at(0), {
    status: 'to_pack',
    ship_by_at: at(44 * HOUR_MS),
    buyer_city: 'Surabaya',
    lines: [{ external_id: 'gantungan', quantity: 2 }],
  });
  const back = {
    buyer_city: 'Yogyakarta',
    courier: 'Kurir Uji',
    lines: [{ external_id: 'tisu', quantity: 2 }],
  };
  // The latest count knows that they came and left. Each tissue of the days between is spoken for, so no other count
  // may lie between the two.
  const { item_variant_id } = db.first(marketplaceListings, { external_id: 'tisu' })!;
  const shelf = { outlet_id: outlet.id, item_variant_id: item_variant_id! };
  // Two come in because the parcel below takes two out; the quantities have to stay equal.
  bookMove(db, { ...shelf, kind: 'received', quantity: 2, at: at(-8 * DAY_MS) });
  tell(5, at(-8 * DAY_MS), { ...back, status: 'shipped' });
  // The same number makes the same external_order_no, TC000005, so this is news of the parcel
  // above and not another order.
  tell(5, at(0), { ...back, status: 'returned' });
}
