/*
 * Fills four past weeks and today with shifts, bills and payments, and pays the staff on
 * Saturdays. Days run oldest first. Within a day the shift is opened, the bills are stored,
 * earnings are counted, the shift is closed, and only then may a payout follow, which works from
 * the balances at that moment. One shared object carries the lookups, the dice and the last order
 * number through all helpers.
 */
import { randomUUID } from 'node:crypto';
import { addAmounts } from '@meradin/domain/money/amounts';
import { shortNamesOf } from '@meradin/domain/service/staffNames';
import type { LinePerson } from '@meradin/wire/bills/serviceLine';
import { NO_FIGURES } from '../../bills/newOrder.ts';
import { type OrderRow, orderItems, orders, payments } from '../../bills/rows.ts';
import { type ItemRow, items, itemVariants } from '../../catalog/itemRows.ts';
import { users } from '../../core/identity.ts';
import { balancesOf } from '../../service/balances.ts';
import { staffPayouts } from '../../service/commissionRows.ts';
import { countEarnings } from '../../service/earnings.ts';
import { type ServiceStaffRow, serviceStaff } from '../../service/serviceStaff.ts';
import { shiftSums } from '../../shift/shiftFigures.ts';
import { type ShiftRow, shifts } from '../../shift/shiftRows.ts';
import { DAY_MS, dice, HOUR_MS, midnightOf } from '../pastDays.ts';
import type { SampleShop } from '../sampleShop.ts';

const WEEKS = 4;
/**
 * Hours since midnight with fractions, so 20.75 is 20:45.
 */
const [OPENS, CLOSES] = [9, 20.75];
const FLOAT = 500_000;
/**
 * Repeats act as weights: two entries in five are cash, one is a card.
 */
const METHODS = ['cash', 'cash', 'qris', 'qris', 'edc_card'];
/** What people come for, by how often. */
const WISHES = [
  ...['Potong dewasa', 'Potong dewasa', 'Potong dewasa', 'Potong + keramas', 'Potong + keramas'],
  ...['Potong anak', 'Cukur jenggot', 'Creambath', 'Pijat kepala'],
];
const GOODS = ['Pomade', 'Sisir saku', 'Sampo anti ketombe'];
const NAMES = ['Farhan', 'Agus', 'Teguh', 'Galang', 'Dodi', 'Kevin', 'Reza', 'Bima', 'Ilham', 'Yusuf'];

interface Past extends SampleShop {
  itemOf: (name: string) => ItemRow;
  /**
   * Item id to variant id. Of several variants the last one listed wins, which doesn't matter for
   * the wishes and goods here, as each has just one.
   */
  sizeOf: ReadonlyMap<string, string>;
  people: readonly ServiceStaffRow[];
  names: ReadonlyMap<string, string>;
  cashierId: string;
  /**
   * The last number given out. addSale raises it in place, so the object must be passed on and not
   * copied.
   */
  sequence: number;
  roll: (sides: number) => number;
}

/** Four weeks of work, paid out every Saturday; this week's is still owed. */
export function addPastWork(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  const known = new Map(db.list(items).map((item) => [item.name_localized['id-ID'], item]));
  const people = db.list(serviceStaff, { outlet_id: outlet.id });
  const past: Past = {
    ...shop,
    // Names must equal the Indonesian catalogue names; an unknown one gives undefined, and the
    // sale then fails when its price is read.
    itemOf: (name) => known.get(name)!,
    sizeOf: new Map(db.list(itemVariants).map(({ item_id, id }) => [item_id, id])),
    people,
    names: shortNamesOf(people),
    cashierId: db.first(users, { role: 'cashier' })!.id,
    sequence: db.first(orders, { outlet_id: outlet.id }, { order: '-sequence' })?.sequence ?? 0,
    roll: dice(42),
  };
  const midnight = midnightOf(now);
  for (let ago = WEEKS * 7; ago >= 0; ago--) {
    const day = midnight - ago * DAY_MS;
    // Today stops a quarter of an hour before now, so that no bill lies in the future: at 14:00
    // the limit is 13.75. Up to 10:15 it is 10 or less, and today gets no shift.
    const until = ago > 0 ? CLOSES : Math.min(CLOSES, (now.getTime() - midnight) / HOUR_MS - 0.25);
    if (until <= OPENS + 1) continue;
    addDay(past, day, until, ago === 0);
    // Half a day is added so that a midnight east of UTC still gives its own weekday: 00:00 at
    // UTC+7 is 17:00 UTC of the day before, while noon is 05:00 UTC of the right day.
    const weekday = new Date(day + DAY_MS / 2).getUTCDay();
    if (weekday === 6 && ago > 0) payEverybody(past, new Date(day + 21 * HOUR_MS).toISOString());
  }
}

function addDay(past: Past, midnight: number, until: number, isToday: boolean): void {
  const { db, outlet, cashierId, roll } = past;
  const at = (hour: number) => new Date(midnight + hour * HOUR_MS).toISOString();
  const shift = db.insert(shifts, {
    outlet_id: outlet.id,
    device_id: randomUUID(),
    cashier_user_id: cashierId,
    opening_float: FLOAT,
    opened_at: at(OPENS - 0.25),
    cash_count_skipped: false,
    is_end_of_day: !isToday,
  });
  // JavaScript counts Sunday as 0; here it becomes 7, to match the days off, which run from 1 to
  // 7.
  const weekday = new Date(midnight + DAY_MS / 2).getUTCDay() || 7;
  const working = past.people.filter(({ regular_days_off }) => !regular_days_off.includes(weekday));
  const bills: OrderRow[] = [];
  for (const [place, person] of working.entries()) {
    // Starts are staggered: the first person begins at 9:30, the second at 9:45. The gaps that
    // follow run from 45 minutes to two and a half hours.
    let hour = OPENS + 0.5 + place / 4;
    while (hour < until) {
      // The length is read before the push, so 1 marks the second bill of today, which is stored
      // without staff.
      bills.push(addSale(past, shift, person, at(hour), isToday && bills.length === 1));
      hour += 0.75 + roll(8) / 4;
    }
  }
  countEarnings(db, bills);
  const { figures, expected_cash } = shiftSums(db, shift);
  // The count is set equal to the expected cash, so no shift shows a difference.
  db.update(shifts, shift.id, {
    closed_at: at(until),
    closed_by_user_id: cashierId,
    expected_cash,
    counted_cash: expected_cash,
    figures,
  });
}

function addSale(
  past: Past,
  shift: ShiftRow,
  person: ServiceStaffRow,
  at: string,
  isNobodys: boolean,
): OrderRow {
  // Rolls come from one shared sequence, so a call that is added or moved changes the sales after
  // it.
  const { db, outlet, roll } = past;
  const sold = [past.itemOf(WISHES[roll(WISHES.length)]!)];
  if (roll(7) === 0) sold.push(past.itemOf(GOODS[roll(GOODS.length)]!));
  const subtotal = addAmounts(sold.map(({ unit_price_minor }) => unit_price_minor));
  const tip_amount = roll(9) === 0 ? 10_000 : 0;
  const sequence = ++past.sequence;
  // One id serves as the opening event, the closing event and the kitchen batch, since the bill is
  // made and closed in one go.
  const event = randomUUID();
  const staff: LinePerson[] = isNobodys
    ? []
    : [{ staff_id: person.id, name: past.names.get(person.id)!, kind: 'utama' }];
  const order = db.insert(orders, {
    ...NO_FIGURES,
    subtotal,
    tip_amount,
    grand_total: subtotal + tip_amount,
    sequence,
    order_number: String(sequence).padStart(4, '0'),
    client_event_id: event,
    outlet_id: outlet.id,
    status: 'closed',
    source: 'cashier',
    vertical: 'service',
    fulfillment_type: 'in_store',
    customer_name: NAMES[roll(NAMES.length)]!,
    closed_by_event_id: event,
    opened_by_user_id: past.cashierId,
    cashier_user_id: past.cashierId,
    opened_at: at,
    updated_at: at,
    closed_at: at,
    terms: tip_amount > 0 ? { tip_staff: { staff_id: person.id, name: past.names.get(person.id)! } } : {},
  });
  // Quantity is 1 and tax is 0, so the line totals add up to the order's subtotal.
  for (const item of sold) {
    const id = randomUUID();
    const price = item.unit_price_minor;
    db.insert(orderItems, {
      id,
      stock_line_id: id,
      order_id: order.id,
      item_id: item.id,
      quantity: 1,
      item_variant_id: past.sizeOf.get(item.id),
      name: item.name_localized['id-ID'] ?? '',
      unit_price_minor: price,
      line_subtotal: price,
      line_tax_total: 0,
      line_total: price,
      kitchen_state: 'served',
      batch_id: event,
      batch_sent_at: at,
      ...(staff.length > 0 && { staff }),
    });
  }
  db.insert(payments, {
    order_id: order.id,
    shift_id: shift.id,
    method: METHODS[roll(METHODS.length)]!,
    amount: order.grand_total,
    user_id: past.cashierId,
    deposit: false,
    processed_at: at,
  });
  return order;
}

/** By transfer: so much isn't in the drawer. */
function payEverybody({ db, outlet, owner }: Past, paid_at: string): void {
  // What is owed includes the tips, so they are taken off to get the commission: 120 owed with 20
  // in tips is stored as 100 and 20.
  for (const [service_staff_id, { owed_minor, tips_owed_minor }] of balancesOf(db, outlet, paid_at)) {
    if (owed_minor <= 0) continue;
    db.insert(staffPayouts, {
      outlet_id: outlet.id,
      service_staff_id,
      source: 'outside',
      paid_at,
      shift_id: null,
      commission_minor: owed_minor - tips_owed_minor,
      tips_minor: tips_owed_minor,
      actor_user_id: owner.id,
      approver_user_id: null,
    });
  }
}
