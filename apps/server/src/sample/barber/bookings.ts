/*
 * Fills the barber's calendar with two weeks of past visits, one busy day laid around the present
 * moment, and a thinning week ahead. The lists hold clock times, and addBookings works out the
 * midnight, moved where needed, from which they count. Each visit then goes through add, which
 * looks up service, staff and customer by name and writes one booking with one line. A visit with
 * a paid deposit first gets its own closed shift, order and payment. Services and staff must
 * therefore exist under exactly these names.
 */
import { randomUUID } from 'node:crypto';
import { localDate } from '@meradin/domain/schedule/localDate';
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { NO_FIGURES, nextNumber } from '../../bills/newOrder.ts';
import { orders, payments } from '../../bills/rows.ts';
import { spanOf } from '../../booking/bookedLines.ts';
import { settingsOf } from '../../booking/bookingSettings.ts';
import { bookingSettings, serviceBookings } from '../../booking/rows.ts';
import { type ItemRow, items, itemVariants } from '../../catalog/itemRows.ts';
import { customers } from '../../customers/rows.ts';
import { serviceStaff } from '../../service/serviceStaff.ts';
import { shifts } from '../../shift/shiftRows.ts';
import type { SampleShop } from '../sampleShop.ts';

const [MINUTE_MS, HOUR_MS, DAY_MS] = [60_000, 3_600_000, 86_400_000];

type Status = 'done' | 'no_show' | 'arrived' | 'booked' | 'pending_dp';
/**
 * A visit without a status counts as booked, and one without a paid amount as unpaid.
 */
type Visit = [person: string, clock: string, name: string, service: string, status?: Status, paid?: number];

/** By the clock of a day on which it is ten past one: somebody is late, two want the same hour, and one hasn't paid yet. */
const TODAY: Visit[] = [
  ['Andi', '09:45', 'Farhan Maulana', 'Potong dewasa', 'done'],
  ['Budi Hartono', '10:00', 'Agus Salim', 'Potong + keramas', 'done'],
  ['Budi Setiawan', '10:30', 'Teguh Prasetyo', 'Creambath', 'done'],
  ['Andi', '12:00', 'Galang Saputra', 'Potong + keramas', 'done'],
  ['Budi Hartono', '12:15', 'Dodi Wicaksana', 'Potong + keramas', 'done'],
  ['Budi Setiawan', '12:30', 'Kevin Halim', 'Semir', 'arrived'],
  ['Andi', '13:00', 'Reza Firmansyah', 'Potong + keramas'],
  ['Budi Setiawan', '13:30', 'Pak Slamet', 'Potong + keramas'],
  ['Budi Setiawan', '13:30', 'Bima Aditya', 'Potong dewasa'],
  ['Andi', '13:45', 'Ilham', 'Potong dewasa'],
  ['Andi', '14:15', 'Yusuf Kurniawan', 'Creambath'],
  ['Budi Hartono', '14:30', 'Michael Sitorus', 'Smoothing', 'booked', 70_000],
  ['Budi Setiawan', '15:30', 'Surya Dharma', 'Semir', 'pending_dp'],
  ['Andi', '15:45', 'Muhammad Rizky Ramadhan Pratama', 'Potong dewasa'],
];
/**
 * Serves the past days as well as the coming ones. It runs in order of the clock, so taking the
 * first few leaves the afternoon free.
 */
const LATER: Visit[] = [
  ['Andi', '09:00', 'Rudi Hermawan', 'Potong dewasa'],
  ['Budi Hartono', '10:00', 'Bayu Nugraha', 'Potong + keramas'],
  ['Candra', '10:30', 'Putra Wijaya', 'Semir'],
  ['Andi', '11:00', 'Hadi Santoso', 'Creambath'],
  ['Budi Setiawan', '13:00', 'Fikri Ramadhan', 'Potong dewasa'],
  ['Candra', '14:00', 'Joko Susilo', 'Smoothing'],
  ['Andi', '15:00', 'Wahyu Nugroho', 'Potong + keramas'],
  ['Budi Hartono', '16:30', 'Rizal Mahendra', 'Potong dewasa'],
  ['Budi Setiawan', '17:00', 'Dimas Arya', 'Creambath'],
];
/** Fewer the further away. */
const DAYS_AHEAD = [9, 0, 7, 5, 2];
const DAYS_BACK = 14;
const LATE_MIN = 12;

/** Appointments around the moment of the first start, so that there is something to do at once. */
export function addBookings(shop: SampleShop): void {
  const { db, outlet, now } = shop;
  // The current settings are spread first, so that the values after them win.
  db.insert(bookingSettings, {
    ...settingsOf(db, outlet.id),
    dp_mode: 'percent',
    dp_value: 2_000,
    version: 1,
    late_cancel_action: 'forfeit_percent',
    id: outlet.id,
    days: [],
  });
  // The local date is read as midnight UTC, then moved back by the offset: at 420 minutes, local
  // midnight is 17:00 UTC of the day before.
  const midnight =
    Date.parse(localDate(now.getTime(), utcOffsetOf(outlet))) - utcOffsetOf(outlet) * MINUTE_MS;
  addPastBookings(shop, midnight);
  const since = now.getTime() - midnight;
  // Strictly between 10:00 and 18:00 the list moves along with the clock. Up to ten it keeps its
  // own hours today, and from six on it keeps them tomorrow.
  const isOpen = since > 10 * HOUR_MS && since < 18 * HOUR_MS;
  // By night nobody is expected: then the day to look at is the one that comes.
  const comesIn = isOpen || since <= 10 * HOUR_MS ? 0 : DAY_MS;
  // The latest quarter hour that is at least LATE_MIN ago. At 15:20 that is 15:00, so the shift is
  // two hours and the 13:00 visit lands at 15:00, twenty minutes late. The whole list moves by the
  // same amount, which keeps the gaps and the double booking intact.
  const quarter = Math.floor((now.getTime() - LATE_MIN * MINUTE_MS) / (15 * MINUTE_MS)) * 15 * MINUTE_MS;
  const shift = isOpen ? quarter - (midnight + 13 * HOUR_MS) : comesIn;
  for (const visit of TODAY) {
    const [person, clock, name, service, status = 'booked', paid] = visit;
    // Outside those hours the day is still to come, so done and arrived fall back to booked. Only
    // the unpaid deposit keeps its status.
    const isExpected = isOpen || status === 'pending_dp' ? status : 'booked';
    add(shop, [person, clock, name, service, isExpected, paid], midnight + shift);
  }
  // Counts from the day after the one shown above: nine visits, then an empty day, then seven,
  // five and two.
  for (const [ahead, count] of DAYS_AHEAD.entries()) {
    const day = midnight + comesIn + (ahead + 1) * DAY_MS;
    for (const visit of LATER.slice(0, count)) add(shop, visit, day);
  }
}

/** One of those of each day didn't come. */
function addPastBookings(shop: SampleShop, midnight: number): void {
  for (let ago = 1; ago <= DAYS_BACK; ago++) {
    // Leaving out the first none to three visits makes neighbouring days differ. At least six
    // remain, so there is a third one to miss each day: yesterday starts at Bayu, and Hadi is the
    // no-show.
    for (const [at, [person, clock, name, service]] of LATER.slice(ago % 4).entries()) {
      const status = at === 2 ? 'no_show' : 'done';
      add(shop, [person, clock, name, service, status], midnight - ago * DAY_MS);
    }
  }
}

/**
 * The midnight passed in may be a shifted one, so the clock in the visit is an offset from it and
 * not always the hour that is stored.
 */
function add(shop: SampleShop, visit: Visit, midnight: number): void {
  const [person, clock, contact_name, service, status = 'booked', paid = 0] = visit;
  const { db, outlet, now } = shop;
  const [hours, minutes] = clock.split(':').map(Number);
  const starts = new Date(midnight + hours! * HOUR_MS + minutes! * MINUTE_MS).toISOString();
  const item = db.list(items).find(({ name_localized }) => name_localized['id-ID'] === service)!;
  const staff = db.list(serviceStaff, { outlet_id: outlet.id }).find(({ name }) => name === person)!;
  const { price, size, length } = offerOf(shop, item);
  const span = spanOf(starts, length, item.buffer_minutes ?? 0);
  const id = randomUUID();
  const member = db.list(customers).find(({ name }) => name === contact_name);
  // A paid amount is itself the deposit, an unpaid one that is awaited is 24,000, and for the rest
  // it stays 0 and the deposit fields are left out.
  const dp = paid || (status === 'pending_dp' ? 24_000 : 0);
  // The row is put together before it is inserted, so paidYesterday has written its order by then
  // and dp_order_id points to it. A contact who is no customer gets a number made from the name,
  // the same on every run.
  db.insert(serviceBookings, {
    id,
    client_event_id: id,
    outlet_id: outlet.id,
    contact_name,
    note: '',
    authored_offline: false,
    customer_id: member?.id ?? null,
    contact_phone_e164:
      member?.phone ?? `+62812${String(Math.abs(hashOf(contact_name)) % 100_000_000).padStart(8, '0')}`,
    status,
    conflicted: contact_name === 'Bima Aditya',
    price_mode: 'at_booking',
    dp_paid: paid,
    ...(dp > 0 && { dp_amount: dp, dp_intent: paid > 0 ? 'now' : 'aggregator' }),
    ...(status === 'pending_dp' && {
      hold_expires_at: new Date(now.getTime() + 28 * MINUTE_MS).toISOString(),
    }),
    ...(paid > 0 && { dp_order_id: paidYesterday(shop, contact_name, paid) }),
    ...(['arrived', 'done'].includes(status) && { arrived_at: starts }),
    starts_at: span.starts_at,
    ends_at: span.ends_at,
    confirm_sent_at: now.toISOString(),
    bill_ids: [],
    arrived_after_settle: false,
    paid_after_end: false,
    paid_twice: false,
    lines: [
      {
        id: randomUUID(),
        item_id: item.id,
        item_variant_id: size?.id ?? null,
        ...span,
        sort: 0,
        name: size?.name_localized ? `${service} · ${size.name_localized['id-ID']}` : service,
        price_snapshot_minor: price,
        staff_id: staff.id,
        assistant_staff_id: null,
        requested_staff: true,
        guest_no: 1,
        guest_name: null,
        cancelled_at: null,
      },
    ],
  });
}

/** Of several sizes the middle one. */
function offerOf({ db }: SampleShop, item: ItemRow) {
  const sizes = db.list(itemVariants, { item_id: item.id });
  // Of two sizes this takes the second. A lone size is passed over, and price and length then come
  // from the item itself.
  const size = sizes.length > 1 ? sizes[1] : undefined;
  return {
    size,
    price: size?.unit_price_minor ?? item.unit_price_minor,
    length: size?.duration_minutes ?? item.duration_minutes ?? 30,
  };
}

/**
 * The bitwise step keeps the hash within 32 signed bits, so it can be negative; the caller takes
 * the absolute value before cutting it to eight digits.
 */
const hashOf = (text: string) =>
  [...text].reduce((hash, letter) => (hash * 31 + letter.charCodeAt(0)) | 0, 7);

/** Money that is in no drawer of today. */
function paidYesterday(
  { db, outlet, owner, now }: SampleShop,
  customer_name: string,
  amount: number,
): string {
  const at = new Date(now.getTime() - DAY_MS).toISOString();
  // The deposit gets a shift of its own, opened and closed at the same moment a day ago. Expected
  // and counted cash both include it, 270,000 for a deposit of 70,000, so the count shows no
  // difference.
  const shift = db.insert(shifts, {
    outlet_id: outlet.id,
    device_id: randomUUID(),
    cashier_user_id: owner.id,
    opening_float: 200_000,
    opened_at: at,
    closed_at: at,
    closed_by_user_id: owner.id,
    cash_count_skipped: false,
    expected_cash: 200_000 + amount,
    counted_cash: 200_000 + amount,
    is_end_of_day: true,
  });
  // NO_FIGURES has to come first, or it could overwrite the two totals set after it.
  const order = db.insert(orders, {
    ...NO_FIGURES,
    subtotal: amount,
    grand_total: amount,
    ...nextNumber(db, outlet.id),
    terms: {},
    outlet_id: outlet.id,
    client_event_id: randomUUID(),
    status: 'closed',
    kind: 'rental_dp',
    source: 'cashier',
    vertical: 'service',
    fulfillment_type: 'in_store',
    customer_name,
    opened_by_user_id: owner.id,
    cashier_user_id: owner.id,
    opened_at: at,
    received_at: at,
    closed_at: at,
  });
  db.insert(payments, {
    order_id: order.id,
    shift_id: shift.id,
    user_id: owner.id,
    method: 'cash',
    amount,
    deposit: true,
    processed_at: at,
  });
  return order.id;
}
