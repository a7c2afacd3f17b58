/*
 * Writes the shop's advance orders from ORDERS. Each gets an order with one line and a state that
 * holds the nota and the dates; a deposit adds a payment, and goods that have come raise the stock
 * count. Dates are reckoned from now. The goods must be on the shelves before this runs, as an
 * item that isn't found ends in an error.
 */
import { randomUUID } from 'node:crypto';
import { formatNota } from '@meradin/domain/titipan/notaNumber';
import { chargesNow } from '../../bills/chargesThen.ts';
import { NO_FIGURES, nextNumber } from '../../bills/newOrder.ts';
import { orderItems, orders, payments } from '../../bills/rows.ts';
import { items, itemVariants } from '../../catalog/itemRows.ts';
import { tenants } from '../../core/identity.ts';
import { outlets } from '../../outlet/outlets.ts';
import { bookCount, levelOf } from '../../stock/ledger.ts';
import { repriced } from '../../titipan/reprice.ts';
import { titipanStates } from '../../titipan/rows.ts';
import { titipanSettings } from '../../titipan/titipanSettings.ts';
import { DAY_MS, HOUR_MS, midnightOf } from '../pastDays.ts';
import { shiftAt, sumUp } from '../pastShifts.ts';
import type { SampleShop } from '../sampleShop.ts';

interface Ordered {
  /**
   * Must be unique, since it makes the nota number and, where no phone is given, the phone too.
   */
  no: number;
  name: string;
  /** With its size where there are several. */
  goods: [item: string, quantity: number, size?: string];
  /** The promised day, counted from today. */
  due: number;
  /** Has come so many days ago. */
  came?: number;
  /**
   * Cash given when the order was taken. Left out, it counts as 0 and no payment is written.
   */
  paid?: number;
  phone?: string;
  /**
   * The goods can't be had any more, which sets unavailable_at.
   */
  isGone?: true;
}

/**
 * Spread into three orders, so that they share one name and phone.
 */
const BUDI = { name: 'Budi Santoso', phone: '+628120000101' };

/** What a shop has ordered for its customers: something late, something to fetch, and money that goes back. */
const ORDERS: Ordered[] = [
  { no: 3, name: 'Rina Kusuma', goods: ['Termos 1 L', 1], due: -2, paid: 50_000 },
  { no: 8, name: 'Bambang Hadiprasetyo', goods: ['Senter', 9], due: -1 },
  { no: 14, name: 'Sari Wulandari', goods: ['Kaos Polos', 2, 'S'], due: 2, paid: 65_000 },
  { no: 16, name: 'Tono', goods: ['Kaos Polos', 1, 'S'], due: 6 },
  { no: 10, name: 'Dewi Anggraeni', goods: ['Termos 1 L', 1], due: 3, paid: 50_000 },
  { no: 12, ...BUDI, goods: ['Power Bank', 4], due: 6, paid: 100_000 },
  { no: 13, name: 'Warung Bu Yanti', goods: ['Tisu', 72], due: 6, paid: 360_000 },
  { no: 15, name: 'Galih Ramadhan', goods: ['Kaos Polos', 2, 'M'], due: 8 },
  { no: 2, name: 'Eko Prasetyo', goods: ['Termos 1 L', 1], due: -12, came: 12, paid: 50_000 },
  { no: 5, name: 'Citra Maharani', goods: ['Kaos Polos', 1, 'L'], due: -3, came: 3, paid: 70_000 },
  { no: 7, ...BUDI, goods: ['Payung Lipat', 2], due: 1, came: 1, paid: 50_000 },
  { no: 9, ...BUDI, goods: ['Kaos Polos', 2, 'L'], due: 1, came: 1, paid: 70_000 },
  { no: 11, name: 'Ayu Wulandari', goods: ['Senter', 1], due: 1, came: 0 },
  { no: 1, name: 'Joko', goods: ['Power Bank', 1], due: -2, paid: 50_000, isGone: true },
];

/**
 * The prefix, the kind of fee and the 30 days are written out again in add, so a change here has
 * to be made there too.
 */
const SETTINGS = {
  nota_prefix: 'PRE',
  default_lead_days: 7,
  dp_default_kind: 'pct',
  dp_default_value: 5_000,
  min_deposit_bp: 2_000,
  cancel_fee_kind: 'fixed',
  cancel_fee_value: 25_000,
  dp_forfeit_enabled: true,
  dp_forfeit_days: 30,
};

export function addPreorders(shop: SampleShop): void {
  shop.db.insert(titipanSettings, { id: shop.outlet.id, settings: SETTINGS });
  for (const ordered of ORDERS) add(shop, ordered);
}

function add({ db, outlet, owner, now }: SampleShop, ordered: Ordered): void {
  const { no, name, due, came, paid = 0, isGone } = ordered;
  const [called, quantity, sizeName] = ordered.goods;
  const inDays = (days: number) => new Date(now.getTime() + days * DAY_MS).toISOString();
  // In the morning, when somebody stood at the counter.
  const day = midnightOf(now) + (Math.min(due, -(came ?? 0)) - 3) * DAY_MS;
  // Ten in the morning, three days before the earliest of the promised day, the arrival and today.
  // Due in 8 days gives three days ago; due tomorrow but come yesterday gives four; due 2 days ago
  // gives five.
  const taken = new Date(day + 10 * HOUR_MS).toISOString();
  // A came of 0 means today, so the checks here and below compare with undefined; a plain truth
  // test would take it for not come.
  const changed = came === undefined ? taken : inDays(-came);
  const item = db.list(items).find(({ name_localized }) => name_localized['id-ID'] === called)!;
  const order = db.insert(orders, {
    ...NO_FIGURES,
    ...nextNumber(db, outlet.id),
    outlet_id: outlet.id,
    client_event_id: randomUUID(),
    status: paid > 0 ? 'partial_paid' : 'open',
    source: 'cashier',
    vertical: 'retail',
    titipan: 'preorder',
    fulfillment_type: 'pickup',
    customer_name: name,
    opened_by_user_id: owner.id,
    opened_at: taken,
    received_at: taken,
    terms: {},
    // The outlet has its taxes by now.
    charges: chargesNow(db.get(outlets, outlet.id), db.get(tenants, db.tenantId!), [item]),
  });
  const sizes = db.list(itemVariants, { item_id: item.id });
  // A variant without a name matches when no size is asked for, as undefined equals undefined. If
  // nothing matches, the first variant serves.
  const size = sizes.find(({ name_localized }) => name_localized?.['id-ID'] === sizeName) ?? sizes[0];
  const unit_price_minor = size?.unit_price_minor ?? item.unit_price_minor;
  const total = unit_price_minor * quantity;
  db.insert(orderItems, {
    order_id: order.id,
    batch_id: order.client_event_id,
    batch_sent_at: taken,
    kitchen_state: 'held',
    name: called,
    item_id: item.id,
    item_variant_id: size?.id ?? null,
    quantity,
    unit_price_minor,
    line_subtotal: total,
    line_total: total,
  });
  if (came !== undefined && size) {
    // What has come lies beside the goods that anybody can buy.
    const shelf = { outlet_id: outlet.id, item_variant_id: size.id };
    // The level is read afresh for each order, so arrivals of the same size add up: from 3, one
    // piece makes 4 and two more make 6. Where there is no level, no count is made up.
    const level = levelOf(db, shelf);
    if (level) bookCount(db, { ...shelf, counted: Number(level.quantity) + quantity, at: now.toISOString() });
  }
  repriced(db, order, 0);
  if (paid > 0) {
    // There may be no shift at that time; the payment then goes in without one and nothing is
    // summed up. The sum comes after the insert, so that the deposit is already there.
    const shift_id = shiftAt(db, taken);
    db.insert(payments, {
      order_id: order.id,
      method: 'cash',
      amount: paid,
      user_id: owner.id,
      deposit: true,
      shift_id,
      processed_at: taken,
    });
    if (shift_id) sumUp(db, shift_id);
  }
  // The state shares the id of its order. With 70,000 paid, one T-shirt L at 70,000 is 'now' and
  // two are 'deposit'; with nothing paid it is 'pickup'.
  db.insert(titipanStates, {
    id: order.id,
    outlet_id: outlet.id,
    kind: 'preorder',
    created_at: taken,
    status: came === undefined ? 'received' : 'ready',
    status_changed_at: changed,
    bags: 1,
    bags_collected: 0,
    nota_prefix: 'PRE',
    nota_letter: 'A',
    nota_seq: no,
    nota_number: formatNota('PRE', 'A', no),
    nota_duplicate: false,
    notes: '',
    customer_phone: ordered.phone ?? `+62812000${String(no).padStart(4, '0')}`,
    ready_at: inDays(due),
    pay_timing: paid === 0 ? 'pickup' : paid < total ? 'deposit' : 'now',
    ...(paid > 0 && { dp_agreed_minor: paid }),
    cancel_fee_kind: 'fixed',
    cancel_fee_value: SETTINGS.cancel_fee_value,
    dp_forfeit_days: 30,
    ...(came !== undefined && { goods_ready_qty: String(quantity), goods_ready_at: changed }),
    ...(isGone && { unavailable_at: changed }),
    compensation_minor: 0,
    overpaid_kept_minor: 0,
  });
}
