/*
 * Puts a package of prepaid hours on sale and gives one of two new customers a lot of it that is
 * partly used. The product is stored in the rental configuration first, then the lot is made from
 * it, and the use refers to the lot.
 */
import { randomUUID } from 'node:crypto';
import { customers } from '../../customers/rows.ts';
import { applyRentalOps } from '../../rental/changeConfig.ts';
import { rentalConfigOf } from '../../rental/configStore.ts';
import { addHours } from '../../rental/prepaid/lots.ts';
import { prepaidUses } from '../../rental/prepaid/rows.ts';
import type { SampleShop } from '../sampleShop.ts';

const HOUR = 60;
const DAY = 86_400;

/** Ten hours of billiard at a good price, and a member who has played four of hers. */
export function addPrepaidHours({ db, outlet, now }: SampleShop): void {
  // The hours belong to the first class, so addHallRentals must have run.
  const { id: kelas_id } = rentalConfigOf(db).kelas[0]!;
  const product = {
    id: randomUUID(),
    name: '10 jam biliar',
    kelas_id,
    minutes: 10 * HOUR,
    price: 300_000,
    expiry_days: 90,
  };
  applyRentalOps(db, [{ op: 'kuota_product.put', data: product }], now.toISOString());
  const member = { tier: 'reguler', loyalty_points: 0, notes: '' };
  db.insert(customers, { ...member, name: 'Bu Ratih', phone: '+6281210203040' });
  const { id: customer_id } = db.insert(customers, {
    ...member,
    name: 'Mas Bagas',
    phone: '+6281255667788',
  });
  const nowSec = Math.floor(now.getTime() / 1000);
  // Bought 30 days ago, within the 90 days of the product, and tied to no order.
  const lot = addHours(db, product, {
    customer_id,
    outlet_id: outlet.id,
    order_id: null,
    kelas_id,
    minutes_total: product.minutes,
    value_minor: product.price,
    created_at: nowSec - 30 * DAY,
  });
  // Ten hours for 300,000 make 30,000 an hour, so four hours are worth 120,000.
  db.insert(prepaidUses, {
    lot_id: lot.id,
    session_id: randomUUID(),
    minutes: 4 * HOUR,
    value_minor: 120_000,
    used_at: nowSec - 7 * DAY,
  });
}
