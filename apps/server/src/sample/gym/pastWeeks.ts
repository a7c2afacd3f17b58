/*
 * Writes fourteen past days of trade, oldest first, and leaves today alone. Each day opens a
 * shift, sells renewals, a day pass and now and then a package, holds the classes, lets members in
 * at the door and then closes the shift. All sales go through one function from sellerOf, which
 * numbers the orders and books them on the day's shift. The closing sums are taken last for that
 * reason. Members, packages and today's class sessions must exist already, and visits are
 * recounted once after all days are written.
 */
import { randomUUID } from 'node:crypto';
import { addDays } from '@meradin/domain/schedule/businessDay';
import { NO_FIGURES } from '../../bills/newOrder.ts';
import { type OrderItemRow, orderItems, orders, payments } from '../../bills/rows.ts';
import { items, itemVariants } from '../../catalog/itemRows.ts';
import { classEnrolments, classPayments, classSessions, sessionIdOf } from '../../classes/rows.ts';
import { users } from '../../core/identity.ts';
import { customers } from '../../customers/rows.ts';
import {
  addMembership,
  changeMembership,
  type MembershipRecord,
  memberCheckins,
  memberships,
  recountVisits,
} from '../../membership/rows.ts';
import { businessDate } from '../../outlet/businessDate.ts';
import { newContents } from '../../packs/lots.ts';
import { addLot, paketFlags, paketLedger } from '../../packs/rows.ts';
import { shiftSums } from '../../shift/shiftFigures.ts';
import { type ShiftRow, shifts } from '../../shift/shiftRows.ts';
import { DAY_MS, dice, HOUR_MS, midnightOf } from '../pastDays.ts';
import type { SampleShop } from '../sampleShop.ts';

const DAYS = 14;
const [OPENS, CLOSES] = [6, 22];
const FLOAT = 300_000;
const METHODS = ['cash', 'qris', 'qris', 'edc_card'];
const RENEWALS_A_DAY = 5;
const VISITS_A_DAY = 18;
/** Comes now and then, and has bought her first package. */
const BUYER = 'Ayu Wulandari';

/** Two weeks of classes, members at the door and what they paid, for whoever opens the reports. */
export function addGymPastWeeks(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  const sell = sellerOf(shop);
  const roll = dice(7);
  const deviceId = randomUUID();
  const members = db.list(memberships, { outlet_id: outlet.id, cancelled: false });
  // Those at the beginning are looked for by name, and stay as they are.
  const others = members.slice(20);
  // Five renewals on each of 14 days take the first 70 members. The slice is a copy, so the splice
  // below uses up this list while others stays whole for visits and classes.
  const renewing = others.slice(0, DAYS * RENEWALS_A_DAY);
  for (let ago = DAYS; ago > 0; ago--) {
    const midnight = midnightOf(now) - ago * DAY_MS;
    // Takes hours of the day as fractions too: 6.5 is half past six.
    const at = (hour: number) => new Date(midnight + hour * HOUR_MS).toISOString();
    const shift = db.insert(shifts, {
      outlet_id: outlet.id,
      device_id: deviceId,
      cashier_user_id: cashierOf(shop),
      opening_float: FLOAT,
      opened_at: at(OPENS),
      cash_count_skipped: false,
      is_end_of_day: true,
    });
    // Sales are two hours apart, at 7, 9, 11, 13 and 15. The membership itself already exists; it
    // is turned from an opening balance into a purchase that points to the order line.
    for (const [place, own] of renewing.splice(0, RENEWALS_A_DAY).entries()) {
      const sold_at = at(OPENS + 1 + place * 2);
      // Three of the five had a period before, so these count as renewals; the first two buy for
      // the first time.
      if (place > 1) addEarlierPeriod(shop, own);
      const line = sell(shift, own.plan_name, sold_at, own.customer_id);
      changeMembership(db, own.id, {
        kind: 'purchase',
        order_id: line.order_id,
        order_item_id: line.id,
        sold_at,
      });
    }
    sell(shift, 'Harian', at(10), null);
    // True for 10 and 3 days ago, so two packages are sold in the two weeks.
    if (ago % 7 === 3) sellPackage(shop, sell(shift, '10 PT', at(11), buyerOf(shop)), at(11));
    holdClasses(shop, ago, others, (customerId, paidAt) => sell(shift, 'Yoga', paidAt, customerId));
    // Visits come every 48 minutes from 6:30, the last at 20:06. The same member may be drawn
    // twice on a day.
    for (let visit = 0; visit < VISITS_A_DAY; visit++) {
      const { customer_id } = others[roll(others.length)]!;
      if (!customer_id) continue;
      db.insert(memberCheckins, {
        outlet_id: outlet.id,
        device_id: deviceId,
        customer_id,
        at: at(OPENS + 0.5 + visit * 0.8),
        kind: 'member',
        decision: 'in',
        shown_judged: null,
        authored_offline: false,
        is_unproven: false,
      });
    }
    // Every sale of the day has to be booked before this. Counted cash is set to the expected sum,
    // so the shifts close without a difference.
    const { figures, expected_cash } = shiftSums(db, shift, at(CLOSES));
    db.update(shifts, shift.id, {
      closed_at: at(CLOSES),
      closed_by_user_id: shift.cashier_user_id,
      figures,
      expected_cash,
      counted_cash: expected_cash,
    });
  }
  // Somebody may have come many times, at the door or to a class; the set recounts each customer
  // once, and rows without a customer are passed over.
  const came = [
    ...db.list(memberCheckins, { outlet_id: outlet.id }),
    ...db.list(classEnrolments, { outlet_id: outlet.id, status: 'attended' }),
  ];
  for (const id of new Set(came.map(({ customer_id }) => customer_id)))
    if (id) recountVisits(db, id, now.toISOString());
}

/** Who has one before this renews it. */
function addEarlierPeriod({ db, now }: SampleShop, own: MembershipRecord): void {
  // The earlier period ends the day before the current one starts, so they neither overlap nor
  // leave a gap. For a start on 10 July it runs from 10 June to 9 July and was sold on 11 May,
  // outside the two weeks and without an order.
  const { customer_id, plan_item_id, plan_name, plan, member_no, outlet_id, starts_on } = own;
  const begun = addDays(starts_on, -30);
  addMembership(
    db,
    {
      customer_id,
      plan_item_id,
      plan_name,
      plan,
      member_no,
      outlet_id,
      kind: 'opening',
      periods: 1,
      starts_on: begun,
      ends_on: addDays(starts_on, -1),
      sold_at: `${addDays(begun, -30)}T03:00:00.000Z`,
    },
    now.toISOString(),
  );
}

const cashierOf = ({ db }: SampleShop) => db.first(users, { role: 'cashier' })!.id;
const buyerOf = ({ db }: SampleShop) => db.first(customers, { name: BUYER })!.id;

/**
 * The name is the item's Indonesian one, and a customer of null is a sale to nobody known. The
 * order line comes back so that the caller can tie a membership, package or class to it.
 */
type Sell = (shift: ShiftRow, name: string, at: string, customerId: string | null) => OrderItemRow;

function sellerOf(shop: SampleShop): Sell {
  const { db, outlet } = shop;
  const roll = dice(11);
  const known = new Map(db.list(items).map((item) => [item.name_localized['id-ID'], item]));
  const user = cashierOf(shop);
  // Numbering goes on from the outlet's highest order. The counter lives in this closure, so use
  // one seller for the whole run: a second one made beforehand would hand out the same numbers
  // again.
  let sequence = db.first(orders, { outlet_id: outlet.id }, { order: '-sequence' })?.sequence ?? 0;
  return (shift, name, at, customer_id) => {
    // A name that is not in the catalogue throws here, before any row is written.
    const { id: item_id, unit_price_minor: price } = known.get(name)!;
    const event = randomUUID();
    sequence++;
    const order = db.insert(orders, {
      ...NO_FIGURES,
      subtotal: price,
      grand_total: price,
      customer_id,
      sequence,
      order_number: String(sequence).padStart(4, '0'),
      client_event_id: event,
      outlet_id: outlet.id,
      status: 'closed',
      source: 'cashier',
      vertical: 'service',
      terms: {},
      fulfillment_type: 'in_store',
      closed_by_event_id: event,
      sold_shift_id: shift.id,
      opened_by_user_id: user,
      cashier_user_id: user,
      opened_at: at,
      updated_at: at,
      closed_at: at,
    });
    // Made up front because the line carries the same id twice, as its own and as its stock line.
    const id = randomUUID();
    const line = db.insert(orderItems, {
      id,
      stock_line_id: id,
      order_id: order.id,
      item_id,
      quantity: 1,
      name,
      item_variant_id: db.first(itemVariants, { item_id })?.id ?? null,
      unit_price_minor: price,
      line_subtotal: price,
      line_tax_total: 0,
      line_total: price,
      kitchen_state: 'served',
      batch_id: event,
      batch_sent_at: at,
    });
    db.insert(payments, {
      order_id: order.id,
      shift_id: shift.id,
      method: METHODS[roll(METHODS.length)]!,
      amount: price,
      user_id: user,
      deposit: false,
      processed_at: at,
    });
    return line;
  };
}

/** Two sessions at once were one too many: the office may look into it. */
function sellPackage(shop: SampleShop, line: OrderItemRow, at: string): void {
  const { db, outlet } = shop;
  const { order_id, id: order_item_id, name, line_subtotal: value } = line;
  const { id, paket } = db.get(items, line.item_id);
  const { contents, rules } = paket!;
  const lot = addLot(db, {
    customer_id: buyerOf(shop),
    outlet_id: outlet.id,
    package_item_id: id,
    package_name: name,
    kind: 'purchase',
    status: 'active',
    rules,
    addons_charged: true,
    order_id,
    order_item_id,
    sold_at: at,
    expires_at: new Date(Date.parse(at) + 90 * DAY_MS).toISOString(),
    contents: newContents(contents, value),
  });
  // The entry books the whole package, ten sessions for the price on the order line, and points to
  // the same order as the lot.
  const sessions = contents.reduce((sum, content) => sum + content.sessions, 0);
  const entry = { lot_id: lot.id, sessions, value_minor: value, reason: '', at, order_id, order_item_id };
  db.insert(paketLedger, { ...entry, kind: 'purchase' });
  db.insert(paketFlags, {
    outlet_id: outlet.id,
    flag: 'paket_max_per_visit',
    lot_id: lot.id,
    order_id,
    at,
  });
}

/** The timetable of today, as it was on that day; one guest of each class pays for it alone. */
function holdClasses(
  { db, outlet, now }: SampleShop,
  ago: number,
  members: readonly MembershipRecord[],
  pay: (customerId: string, at: string) => OrderItemRow,
): void {
  const today = businessDate(outlet, now);
  // Moves a time back by whole days of 24 hours. The clock time stays the same because Jakarta has
  // no daylight saving.
  const earlier = (at: string) => new Date(Date.parse(at) - ago * DAY_MS).toISOString();
  for (const held of db.list(classSessions, { outlet_id: outlet.id, date: today })) {
    const date = addDays(today, -ago);
    // The id comes from the template and the date, so the copy gets its own for that day. The
    // copies carry an earlier date, so the query for today doesn't pick them up.
    const id = sessionIdOf(held.template_id, date);
    const [starts_at, ends_at] = [earlier(held.starts_at), earlier(held.ends_at)];
    db.insert(classSessions, { ...held, id, date, starts_at, ends_at });
    if (held.status === 'cancelled') continue;
    const place = { outlet_id: outlet.id, class_session_id: id, guest_name: '', status_at: ends_at };
    // Children enrolled in today's session came to each earlier one too. A session that has them
    // gets no members or paying guest.
    const children = db.list(classEnrolments, { class_session_id: held.id, access: 'kursus' });
    for (const { customer_id } of children) {
      const child = { customer_id, membership_id: null, lot_id: null, access: 'kursus' } as const;
      db.insert(classEnrolments, { ...place, ...child, status: 'attended' });
    }
    if (children.length > 0) continue;
    // About 80% of the places are taken, less 0 to 3 by the day. With 20 places and 5 days ago
    // that is 16 - 1 = 15 members, from index 5 on. The window moves by one member a day, so
    // attendance varies.
    const came = members.slice(ago, ago + Math.round(held.capacity * 0.8) - (ago % 4));
    for (const [at, { id: membership_id, customer_id }] of came.entries()) {
      // In that example the members at 4 and 13 stay away, as 9 and 18 divide by nine.
      const status = (at + ago) % 9 === 0 ? 'no_show' : 'attended';
      db.insert(classEnrolments, {
        ...place,
        customer_id,
        membership_id,
        lot_id: null,
        access: 'member',
        status,
      });
    }
    // The paying guest comes only on days an even number back, seven of the fourteen.
    if (ago % 2 > 0) continue;
    const guest = db.first(customers, { name: BUYER })!.id;
    const single = { customer_id: guest, membership_id: null, lot_id: null, access: 'drop_in' } as const;
    // The enrolment is written first since its id goes on the order line and into the payment,
    // which together link the class to its order.
    const { id: enrolment_id } = db.insert(classEnrolments, { ...place, ...single, status: 'attended' });
    const line = pay(guest, starts_at);
    db.update(orderItems, line.id, { class_session_id: id, class_enrolment_id: enrolment_id });
    db.insert(classPayments, { enrolment_id, order_id: line.order_id });
  }
}
