/*
 * Adds regular customers and turns some QRIS sales of the past into debts of theirs. The sales and
 * their shifts must already be there; where no sale is old enough, that debt is left out. Some who
 * owe are not in PEOPLE and have to be customers before this runs.
 */
import { orders, payments } from '../bills/rows.ts';
import { debts } from '../customers/debts.ts';
import { customers } from '../customers/rows.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { shifts } from '../shift/shiftRows.ts';
import type { SampleShop } from './sampleShop.ts';

const DAY_MS = 86_400_000;

const PEOPLE: [name: string, tier?: string][] = [
  ['Bu Yanti warung sebelah'],
  ['PT Graha Sentosa', 'korporat'],
  ['Galih Ramadhan'],
  ['Hesti Kurniawati', 'gold'],
  ['Indra Gunawan'],
  ['Joko Purnomo', 'VIP'],
  ['Kartika Sari'],
  ['Lukman Hakim'],
  ['Mega Puspitasari', 'silver'],
  ['Nanda Saputra'],
  ['Oki Firmansyah'],
  ['Prita Maharani'],
  ['Qori Sandria'],
  ['Rizky Aditya', 'gold'],
  ['Siti Rahmawati'],
  ['Taufik Hidayat'],
  ['Umi Kalsum'],
  ['Vina Melati', 'bronze'],
  ['Wahyu Nugraha'],
  ['Xaverius Tan'],
  ['Yusuf Mansur'],
  ['Zahra Amelia'],
  ['Bambang Hadiprasetyo Wicaksono'],
  ['Cahyo Wibowo'],
  ['Desi Ratnasari'],
];

/** Who owes what: the sale of so many days ago, and how many of them. */
const OWING: [name: string, ...daysAgo: number[]][] = [
  ['Budi Santoso', 12, 5, 1],
  ['Citra Maharani', 3],
  ['Eko Prasetyo', 27, 26],
  ['Bu Yanti warung sebelah', 1],
  ['PT Graha Sentosa', 9, 8, 7],
  ['Taufik Hidayat', 4],
  ['Kartika Sari', 40],
];

/** The regulars of the last weeks, some of whom pay later. */
export function addRegulars({ db, outlet, now }: SampleShop): void {
  const created_at = new Date(now.getTime() - 60 * DAY_MS).toISOString();
  for (const [i, [name, tier = 'reguler']] of PEOPLE.entries()) {
    // Steps of 37 keep the numbers distinct: the first ends in 0100, the second in 0137.
    const phone = `+62813555${String(100 + i * 37).padStart(4, '0')}`;
    // Long known: whoever came lately stands above them.
    db.insert(customers, { name, phone, tier, loyalty_points: 0, notes: '', created_at });
  }
  for (const [name, ...daysAgo] of OWING) {
    const customer = db.first(customers, { name })!;
    for (const days of daysAgo) {
      const before = new Date(now.getTime() - days * DAY_MS).toISOString();
      // Takes the latest QRIS sale before that moment. A sale put on account is no longer 'qris',
      // so the next search cannot find it again, even for a neighbouring day.
      const [sale] = db.select<{ id: string }>(
        `SELECT orders.id FROM orders JOIN payments ON payments.order_id = orders.id
         WHERE closed_at < :before AND method = 'qris' ORDER BY closed_at DESC LIMIT 1`,
        { before },
      );
      if (sale) putOnAccount(sale.id, customer);
    }
  }

  // Whoever was on the bill before is replaced by the one who owes it.
  function putOnAccount(
    orderId: string,
    { id: customer_id, name: customer_name }: { id: string; name: string },
  ) {
    const order = db.update(orders, orderId, { customer_id, customer_name });
    const payment = db.first(payments, { order_id: orderId })!;
    // Has to come before the shift is summed up again, or its figures would still show a QRIS
    // payment.
    db.update(payments, payment.id, { method: 'tab' });
    db.insert(debts, {
      source_order_id: orderId,
      customer_id,
      outlet_id: outlet.id,
      amount_minor: order.grand_total,
      paid_minor: 0,
      notes: '',
      actor_user_id: order.opened_by_user_id,
      over_ceiling: false,
      created_at: order.closed_at ?? order.opened_at,
    });
    // The report of that day was printed with the debt on it.
    const shift = payment.shift_id && db.find(shifts, payment.shift_id);
    // Just the figures are replaced: the sale was never paid in cash, so what the drawer should
    // hold stays the same.
    if (shift) db.update(shifts, shift.id, { figures: shiftSums(db, shift).figures });
  }
}
