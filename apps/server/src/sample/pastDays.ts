/*
 * Invents the sales of past days: a shift for each day, and in it bills with their lines and
 * payments. addPastDays gathers what the days share in one object, addDay opens a shift, fills it
 * through addSale and closes it with its sums. The bill number and the dice live in that object
 * and run on from day to day. Since all chance comes from one seeded sequence, an added, removed
 * or moved roll changes everything that is drawn after it.
 */
import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { extractInclusiveTax } from '@meradin/domain/money/percent';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { orderItems, orders, payments } from '../bills/rows.ts';
import { items, itemVariants } from '../catalog/itemRows.ts';
import { type UserRow, users } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import type { RowOf } from '../core/store/table.ts';
import { customers } from '../customers/rows.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { type ShiftRow, shifts } from '../shift/shiftRows.ts';
import type { SampleShop } from './sampleShop.ts';

export const DAY_MS = 86_400_000;
export const HOUR_MS = 3_600_000;
/**
 * A fixed offset of UTC+7, whatever time zone the outlet itself has.
 */
const WESTERN_INDONESIA_MS = 7 * HOUR_MS;

/** Guests by the hour, from 8 on: coffee in the morning, cake in the afternoon. */
const GUESTS_BY_HOUR = [3, 5, 3, 2, 3, 4, 2, 3, 5, 4, 3, 2, 1, 1];
/**
 * Repeats are the weights: of eight equally likely entries four are cash, three QRIS and one a
 * card.
 */
const METHODS = ['cash', 'cash', 'cash', 'cash', 'qris', 'qris', 'qris', 'edc_card'];
const FLOAT = 500_000;

/** The same numbers at every first start, so that what people are shown and told agrees. */
export function dice(seed: number) {
  let state = seed;
  return (sides: number) => {
    // The product stays below 2^53, so the arithmetic is exact. Seed 2026 gives 97,797,046 as its
    // first state, and roll(6) then returns 4. A seed of 0 would stay at 0 for good.
    state = (state * 48_271) % 2_147_483_647;
    return state % sides;
  };
}

/**
 * Shifts to local time, cuts to the whole day and shifts back. 18:00 UTC is 01:00 of the next day
 * there, so the answer is 17:00 UTC, an hour earlier.
 */
export const midnightOf = (time: Date): number =>
  Math.floor((time.getTime() + WESTERN_INDONESIA_MS) / DAY_MS) * DAY_MS - WESTERN_INDONESIA_MS;

/**
 * Takes a result of midnightOf. Without the offset, the midnight that begins Monday would be read
 * as Sunday 17:00 UTC and count as weekend.
 */
export const isWeekend = (midnight: number): boolean =>
  [0, 6].includes(new Date(midnight + WESTERN_INDONESIA_MS).getUTCDay());

/** What was sold before the first start: without it, reports would have nothing to say. */
export function addPastDays({ db, outlet, now }: SampleShop, days: number): void {
  // Free items and bundles are never drawn. The variants are reversed because a Map keeps the last
  // value for a key, which makes the first one listed win.
  const cafe = {
    db,
    outlet,
    menu: db.list(items, {}).filter(({ unit_price_minor, kind }) => unit_price_minor && kind !== 'bundle'),
    members: db.list(customers, {}),
    cashiers: db.list(users, { role: 'cashier' }),
    sizeOf: new Map(
      db
        .list(itemVariants)
        .reverse()
        .map(({ item_id, id }) => [item_id, id]),
    ),
    sequence: db.first(orders, { outlet_id: outlet.id }, { order: '-sequence' })?.sequence ?? 0,
    roll: dice(2026),
  };
  const midnight = midnightOf(now);
  // Oldest day first, so that bill numbers rise with time.
  for (let ago = days; ago > 0; ago--) addDay(cafe, midnight - ago * DAY_MS);
  // The first shift of today has just gone home.
  const sinceMidnight = now.getTime() - midnight;
  // At 11:00 the shift closes at 10:45 and later guests are left out; until 10:00 today stays
  // empty.
  if (days > 0 && sinceMidnight > 10 * HOUR_MS) addDay(cafe, midnight, sinceMidnight - HOUR_MS / 4);
}

interface Cafe {
  db: Db;
  outlet: Outlet;
  menu: RowOf<typeof items>[];
  members: RowOf<typeof customers>[];
  cashiers: UserRow[];
  /** The first of each item. */
  sizeOf: ReadonlyMap<string, string>;
  /** Of the last bill. */
  sequence: number;
  roll: (sides: number) => number;
}

function addDay(cafe: Cafe, midnight: number, closing = 22.25 * HOUR_MS): void {
  const { db, outlet, cashiers, roll } = cafe;
  const at = (ms: number) => new Date(midnight + ms).toISOString();
  const cashier = cashiers[roll(cashiers.length)]!;
  // Stored before its sales, because each payment carries the id of the shift.
  const shift = db.insert(shifts, {
    outlet_id: outlet.id,
    device_id: randomUUID(),
    cashier_user_id: cashier.id,
    opening_float: FLOAT,
    opened_at: at(7.75 * HOUR_MS),
    cash_count_skipped: false,
    is_end_of_day: true,
  });
  for (const [hour, usual] of GUESTS_BY_HOUR.entries()) {
    // Between one fewer and one more than usual, and one extra at weekends: a usual 5 becomes 5 to
    // 7 on a Saturday. A usual 1 can become 0, and the hour stays empty.
    const guests = usual + roll(3) - 1 + (isWeekend(midnight) ? 1 : 0);
    for (let guest = 0; guest < guests; guest++) {
      // A fraction of the hour that is always below 1 and grows with each guest, so bills come in
      // order of time. The third of three guests gets at most 2.99 / 4, about minute 45.
      const minute = (guest + roll(100) / 100) / (guests + 1);
      const time = (8 + hour + minute) * HOUR_MS;
      if (time < closing) addSale(cafe, shift, at(time));
    }
  }
  // Summed up only now, when all sales of the day are stored.
  const { figures, expected_cash } = shiftSums(db, shift);
  db.update(shifts, shift.id, {
    closed_at: at(Math.min(closing, 22.25 * HOUR_MS)),
    closed_by_user_id: cashier.id,
    expected_cash,
    // Some days the change wasn't right.
    counted_cash: expected_cash - (roll(6) === 0 ? 2_000 : 0),
    figures,
  });
}

/** Guests of a café pay their tax on top; what a shop asks has it already. */
const CHARGES = {
  cafe: {
    isAdded: true,
    step: 500,
    taxed: (amount: number) => ({ line_subtotal: amount, line_tax_total: Math.round(amount / 10) }),
    code: 'PB1',
    terms: { pb1_charged: true, tax_rates_charged: { ppn_bp: 0, pb1_bp: 1000, ppn_bm_bp: 0 } },
  },
  shop: {
    isAdded: false,
    step: 100,
    // The tax is taken out of the price: 11,100 splits into 10,000 and 1,100.
    taxed: (amount: number) => {
      const { base, tax } = extractInclusiveTax(amount, 1100, 'half_up');
      return { line_subtotal: base, line_tax_total: tax };
    },
    code: 'PPN',
    terms: {
      price_list: 'retail' as const,
      pb1_charged: false,
      tax_rates_charged: { ppn_bp: 1100, pb1_bp: 0, ppn_bm_bp: 0 },
    },
  },
};

function addSale(cafe: Cafe, shift: ShiftRow, time: string): void {
  const { db, outlet, menu, members, roll } = cafe;
  const isShop = outlet.vertical === 'retail';
  const charges = CHARGES[isShop ? 'shop' : 'cafe'];
  // One to three draws from the menu. The same item drawn twice is the same object, which is how
  // it becomes one line with quantity 2 below.
  const ordered = Array.from({ length: 1 + roll(3) }, () => menu[roll(menu.length)]!);
  const lines = [...new Set(ordered)].map((item) => {
    const quantity = ordered.filter((each) => each === item).length;
    return { item, quantity, ...charges.taxed(item.unit_price_minor * quantity) };
  });
  const subtotal = addAmounts(lines.map(({ line_subtotal }) => line_subtotal));
  // Added tax is worked out on the whole bill, so it may differ by rounding from the sum of its
  // lines.
  const tax_total = charges.isAdded
    ? Math.round(subtotal / 10)
    : addAmounts(lines.map(({ line_tax_total }) => line_tax_total));
  // A café subtotal of 37,000 with 3,700 tax makes 40,700, which rounds to 40,500 and leaves a
  // rounding adjustment of -200.
  const grand_total = Math.round((subtotal + tax_total) / charges.step) * charges.step;
  // About one bill in six has a member. With no customers the roll gives NaN, which finds nobody.
  const member = roll(6) === 0 ? members[roll(members.length)] : undefined;
  const sequence = ++cafe.sequence;
  const event = randomUUID();
  const order = db.insert(orders, {
    outlet_id: outlet.id,
    sequence,
    order_number: String(sequence).padStart(4, '0'),
    client_event_id: event,
    status: 'closed',
    source: 'cashier',
    vertical: outlet.vertical,
    fulfillment_type: isShop ? 'in_store' : roll(3) === 0 ? 'takeaway' : 'dine_in',
    customer_id: member?.id ?? null,
    customer_name: member?.name,
    opened_by_user_id: shift.cashier_user_id,
    opened_at: time,
    updated_at: time,
    closed_at: time,
    closed_by_event_id: event,
    cashier_user_id: shift.cashier_user_id,
    subtotal,
    tax_total,
    taxes_by_code: { [charges.code]: tax_total },
    discount_total: 0,
    service_charge_total: 0,
    tip_amount: 0,
    rounding_adjustment: grand_total - subtotal - tax_total,
    grand_total,
    terms: charges.terms,
    ...(!charges.isAdded && {
      promo_totals: {
        subtotal_minor: subtotal + tax_total,
        promotions: [],
        manual_discount_minor: 0,
        taxes: [{ code: charges.code, included: true, amount_minor: tax_total }],
      },
    }),
  });
  for (const { item, ...line } of lines) {
    const id = randomUUID();
    db.insert(orderItems, {
      ...line,
      id,
      stock_line_id: id,
      order_id: order.id,
      item_id: item.id,
      item_variant_id: cafe.sizeOf.get(item.id),
      name: item.name_localized['id-ID'] ?? '',
      unit_price_minor: item.unit_price_minor,
      line_total: line.line_subtotal + line.line_tax_total,
      kitchen_state: 'served',
      batch_id: event,
      batch_sent_at: time,
    });
  }
  // One payment covers the rounded total, so nothing stays open on the bill.
  db.insert(payments, {
    order_id: order.id,
    shift_id: shift.id,
    method: METHODS[roll(METHODS.length)]!,
    amount: grand_total,
    user_id: shift.cashier_user_id,
    deposit: false,
    processed_at: time,
  });
}
