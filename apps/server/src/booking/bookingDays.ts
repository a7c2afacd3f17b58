/*
 * Answers what a schedule shows for a span of days at an outlet, what there needs somebody's
 * attention, and all that is known of one booking. dayOf puts the schedule together from staff,
 * bookings, classes and whoever is being served without an appointment; bookingFigures builds on
 * it as well. Days are the outlet's open days, which needn't begin at midnight, so dates are
 * turned into instants in bookingsBetween before they meet the stored times. The routes share one
 * permission, and those for a span take a single reading of the current walk-ins and hand it on.
 */
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import { openDayStart, openDaysOf } from '@meradin/domain/schedule/openDay';
import { shortNamesOf } from '@meradin/domain/service/staffNames';
import { workingOn } from '@meradin/domain/service/workingOn';
import {
  BookingAttention,
  BookingAttentionQuery,
  BookingDay,
  BookingDayQuery,
  BookingDetail,
  type BookingStaff,
  type ClassHold,
  type WalkinBusy,
} from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { paymentsOf } from '../bills/money.ts';
import { orders, payments } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { users } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { outlets } from '../outlet/outlets.ts';
import { walkinTimes } from '../service/busy.ts';
import { busyAtTills } from '../service/busyTills.ts';
import type { BusyTime } from '../service/busyTime.ts';
import { nameOfTill } from '../service/serviceQueue.ts';
import { type ServiceStaffRow, serviceStaff } from '../service/serviceStaff.ts';
import { walkinsServed } from '../service/walkinsServed.ts';
import { attentionRows, openCredits } from './attention.ts';
import { bookingOf, bookingReader } from './bookingOf.ts';
import { cancelRule, hoursOf, settingsOf } from './bookingSettings.ts';
import { bookHeardCodes, hearOfCodes } from './payAhead.ts';
import { type BookingRow, bookingEvents, serviceBookings } from './rows.ts';
import { waitingDeposit } from './waitingDeposit.ts';

/**
 * Both ends count: 1 July to 31 July is 31 days and passes, while 1 August as the end makes 32 and
 * is refused.
 */
const MOST_DAYS = 31;
const who = { can: 'booking.view' } as const;

export const bookingDayRoutes = resource('booking_days', (route) => {
  route.get('/v1/bookings', { who, query: BookingDayQuery, answer: BookingDay }, ({ db, query, now }) => {
    const { from, to } = query;
    const days = daysBetween(from, to);
    // An end before the start gives less than 1 and is refused here too, so dayOf gets at least
    // one date from this route.
    if (days < 1 || days > MOST_DAYS) refuse(400, 'invalid_request', { fields: ['to'] });
    const outlet = db.get(outlets, query.outlet);
    // Read once and given to both parts of the answer, so that the busy people and the walk-ins
    // served are told from the same moment.
    const serving = servingAt(db, outlet, now);
    return {
      ...dayOf(db, outlet, from, to, serving),
      served: walkinsServed(db, outlet, { from, to, serving }),
    };
  });

  route.get(
    '/v1/bookings/attention',
    { who, query: BookingAttentionQuery, answer: BookingAttention },
    ({ db, query, now }) => ({
      rows: attentionRows({ db, now }, db.get(outlets, query.outlet)),
      credits: openCredits({ db, now }, query.outlet),
    }),
  );

  const detail = {
    who,
    answer: BookingDetail,
    prepare: (call: BusinessCall & { params: { booking_id: string } }) =>
      hearOfCodes(call, call.params.booking_id),
  };
  route.get('/v1/bookings/:booking_id', detail, (call) => {
    const { db, params } = call;
    // This has to come before the booking is read: a payment that it books would otherwise be
    // missing from the answer.
    bookHeardCodes(call, params.booking_id);
    const row = db.get(serviceBookings, params.booking_id);
    const order = db.find(orders, row.dp_order_id);
    // Once a bill has been merged into another its payments are looked for under that one. Only
    // the first payment tells the method and the time; without a bill or a payment paid is
    // undefined, and the fields below become null.
    const [paid] = order ? paymentsOf(db.list(payments, { order_id: order.merged_into ?? order.id })) : [];
    const { confirm_sent_at, reminder_sent_at, reminder2_sent_at, no_show_sent_at, credit_expires_at } = row;
    return {
      booking: {
        ...bookingOf(db, row),
        confirm_sent_at,
        reminder_sent_at,
        reminder2_sent_at,
        no_show_sent_at,
        credit_expires_at,
        dp_pending: row.status === 'pending_dp',
        dp_method: paid?.custom_method_name ?? paid?.method ?? null,
        dp_paid_at: paid?.processed_at ?? null,
        dp_order_number: order?.order_number ?? null,
      },
      dp_paid: waitingDeposit({ db }, row) ? row.dp_paid : 0,
      ...(paid && { dp_rail: paid.method }),
      cancel_rule: cancelRule(db, row),
      events: db.list(bookingEvents, { booking_id: row.id }).map(({ user_id, ...event }) => ({
        ...event,
        by: user_id ? (db.find(users, user_id)?.display_name ?? null) : null,
      })),
    };
  });
});

/** All that the schedule of some days needs, both ends counted. */
export function dayOf(
  db: Db,
  outlet: Outlet,
  from: string,
  to: string,
  serving = servingAt(db, outlet, new Date().toISOString()),
): BookingDay {
  const dates = Array.from({ length: daysBetween(from, to) }, (_, day) => addDays(from, day));
  const staff = db.list(serviceStaff, { outlet_id: outlet.id });
  const names = shortNamesOf(staff);
  // bookingsBetween leaves out its last day, so the day after is passed to have the end of the
  // span included.
  const rows = bookingsBetween(db, outlet, from, addDays(to, 1));
  // Who has left stays on the schedule for as long as somebody is booked with them.
  const booked = new Set(rows.flatMap(({ lines }) => lines.map(({ staff_id }) => staff_id)));
  return {
    from,
    to,
    ...openDaysOf(outlet),
    hours: hoursOf(db, outlet),
    staff: staff
      .filter(({ id, archived_at }) => !archived_at || booked.has(id))
      .map((person) => rostered(person, names.get(person.id) ?? person.name, dates)),
    bookings: rows.map(bookingReader(db, outlet)),
    busy: servedNow(db, outlet, serving),
    class_holds: classHolds(db, outlet, from, to),
    settings: settingsOf(db, outlet.id),
  };
}

/** Who is being worked for without an appointment. */
const servingAt = (db: Db, { id: outletId }: Outlet, now: string): BusyTime[] =>
  walkinTimes(db, { outletId, from: now, until: now, now });

/** Customers without an appointment: those with a ticket at a till, and all others who are being worked for. */
function servedNow(db: Db, { id: outletId }: Outlet, serving: readonly BusyTime[]): WalkinBusy[] {
  // The names of devices are looked up here because busyAtTills gives only their ids; a till that
  // has no name gets an empty one.
  const atTills = busyAtTills(outletId).map((person) => ({
    ...person,
    device_name: nameOfTill(db, person.device_id) ?? '',
  }));
  // Somebody may be known both from a till and from the walk-ins. The entry of the till wins
  // because it tells the device, and the other one is dropped so that nobody shows up twice.
  const others = serving
    .filter(({ staff_id }) => !atTills.some((person) => person.staff_id === staff_id))
    .map(({ staff_id, from: since, until: est_until }) => ({
      staff_id,
      since,
      est_until,
      device_id: null,
      device_name: '',
    }));
  return [...atTills, ...others];
}

/** Whoever gives a class serves nobody else meanwhile. */
const classHolds = (db: Db, outlet: Outlet, from: string, to: string) =>
  db.select<ClassHold>(
    `SELECT id AS session_id, instructor_staff_id AS staff_id, starts_at AS "from", ends_at AS until, name
     FROM class_sessions WHERE outlet_id = :outlet AND date >= :from AND date <= :to AND status = 'scheduled'
       AND instructor_staff_id IS NOT NULL ORDER BY starts_at, id`,
    { outlet: outlet.id, from, to },
  );

/** Bookings that touch the outlet's days, the last one not counted. */
export function bookingsBetween(db: Db, outlet: Outlet, from: string, until: string): BookingRow[] {
  // A day begins when the outlet's open day does, so a booking after midnight can still belong to
  // the evening before. The text form matches that of the stored times, which the query compares
  // as text.
  const start = (date: string) => new Date(openDayStart(openDaysOf(outlet), date)).toISOString();
  // It is enough to overlap the span: a booking that began before the first day and runs into it
  // is found, one that ends exactly as that day starts is not. The id settles the order of those
  // that start together.
  return db.where(
    serviceBookings,
    'outlet_id = :outlet AND starts_at < :until AND ends_at > :from ORDER BY starts_at, id',
    { outlet: outlet.id, from: start(from), until: start(until) },
  );
}

function rostered(person: ServiceStaffRow, shortName: string, dates: readonly string[]): BookingStaff {
  // In the result a nickname is there only if it differs from the name, and working holds only the
  // days worked: a missing date means a day off. A colour that doesn't start with a number becomes
  // 0.
  const { id, name, color, archived_at } = person;
  return {
    id,
    name,
    // Nobody new is to be booked with whoever has left.
    serves: person.serves && !archived_at,
    ...(archived_at && { has_left: true }),
    ...(shortName !== name && { nickname: shortName }),
    color: Number.parseInt(color, 10) || 0,
    working: Object.fromEntries(dates.filter((date) => workingOn(person, date)).map((date) => [date, true])),
  };
}
