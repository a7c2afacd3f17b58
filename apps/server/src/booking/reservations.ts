/*
 * Lists, takes and changes table reservations, and hands changes of status to their own handler. A
 * new or changed booking goes through the same steps: rights and tables are checked, the length of
 * the hold is worked out, the hour and clashes are refused, and only then is the row written. A
 * deposit is taken last, because it needs the written row. Saved bookings leave through one
 * function, which also looks at the alarm of whoever plays at that table now.
 */
import { randomUUID } from 'node:crypto';
import { HOLD_LATE_MS } from '@meradin/domain/booking/holds';
import { promisedUntil } from '@meradin/domain/booking/promised';
import {
  NewReservation,
  type Reservation,
  ReservationChange,
  ReservationList,
  ReservationQuery,
  SavedReservation,
  SetReservationStatus,
  SettledReservation,
} from '@meradin/wire/booking/reservations';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { customers } from '../customers/rows.ts';
import { answerReservation } from '../guests/siteReserve.ts';
import { outlets } from '../outlet/outlets.ts';
import { ringForBooking } from '../rental/ringForBooking.ts';
import { takeDeposit } from './deposit.ts';
import { refuseFar } from './refuseFar.ts';
import { moreTables, refuseTaken, requireUnitRight, tableAt } from './reservedTables.ts';
import { type ReservationRow, reservations } from './rows.ts';
import { setReservationStatus } from './setReservationStatus.ts';
import { DEPOSIT_WAITS, withDeposit } from './settleDeposit.ts';
import { refusePlatform, unitHold } from './unitHold.ts';

const who = { can: 'sales.order.create' } as const;
const tells = 'tables_changed';

/** Guests who are this late may still be written down: they are on the phone, looking for the way. */
const PAST_MS = 30 * 60_000;

/** They sit there, or somebody has still to say what becomes of their deposit. */
const isUnsettled = ({ status, dp_paid, dp_waits }: Reservation) =>
  status === 'seated' || dp_waits || (status === 'booked' && (dp_paid ?? 0) > 0);

export const reservationRoutes = resource('reservations', (route) => {
  route.get(
    '/v1/reservations',
    { who: { can: 'reservation.view' }, query: ReservationQuery, answer: ReservationList },
    ({ db, query: { outlet_id, from, to, status } }) => {
      // The query fetches a little too much: it goes back from the asked time by the span allowed
      // for lateness. What is promised until when is decided row by row further down.
      const { id } = db.get(outlets, outlet_id);
      // Tills ask all day long, and what was over last year needn't be looked at one by one.
      const found = db.where(
        reservations,
        `outlet_id = :outlet AND (status = 'seated' OR (status = 'booked' AND dp_paid > 0)
          OR COALESCE(block_until, ends_at, reserved_for) >= :since OR (${DEPOSIT_WAITS}))
         ORDER BY reserved_for`,
        { outlet: id, since: from ? new Date(Date.parse(from) - HOLD_LATE_MS).toISOString() : '' },
      );
      // The status may be one value or a list, and flattening treats both alike. The deposit is
      // added first because the filter below needs to know whether it still waits for a decision.
      const rows = found
        .filter((row) => !status || [status].flat().includes(row.status))
        .map((row) => withDeposit(db, row));
      // The start counts against the end of the promise and the end against its beginning, so a
      // booking for exactly the closing time is left out. Unsettled ones pass however old they
      // are, but must still begin before the end asked for.
      return {
        reservations: rows.filter(
          (row) =>
            (!from || isUnsettled(row) || promisedUntil(row) >= from) && (!to || row.reserved_for < to),
        ),
      };
    },
  );

  route.post('/v1/reservations', { who, tells, body: NewReservation, answer: SavedReservation }, (call) => {
    const { db, now } = call;
    // What is taken out here steers the request and isn't written with the row; the rest of the
    // body is.
    const {
      client_event_id,
      hold_minutes: minutes,
      payment,
      site_request_id,
      shares_table,
      ...body
    } = call.body;
    const outlet = db.get(outlets, body.outlet_id);
    requireUnitRight(call, body.table_id);
    refusePlatform(db, body, payment);
    const table_id = body.table_id ? tableAt(db, body.table_id, outlet.id) : null;
    const place = { ...body, table_id, more_table_ids: moreTables(call, { ...body, table_id }) };
    // The hold comes last, so whatever it works out wins over what the till sent. A customer who
    // isn't found is written as null, and the booking stands on its name alone.
    const wanted = {
      ...place,
      contact_name: body.contact_name.trim(),
      customer_id: db.find(customers, body.customer_id)?.id || null,
      ...unitHold(db, place, { minutes, packageId: body.rental_package_id }),
    };
    refuseOtherTimes(wanted.reserved_for, now);
    // Looked for before the row is inserted, so a refused booking leaves nothing behind to hold
    // the table.
    refuseTaken(db, wanted, shares_table);
    const reservation = db.insert(reservations, { ...wanted, status: 'booked' });
    if (site_request_id) answerReservation(call, site_request_id, reservation);
    return told(call, payment ? takeDeposit(call, reservation, payment, client_event_id) : reservation);
  });

  route.patch(
    '/v1/reservations/:reservation_id',
    { who, tells, body: ReservationChange, answer: SavedReservation },
    (call) => {
      const { db, now, params } = call;
      // A till may leave out the event id, and then gets a new one, so such a request can't be
      // recognised by it when sent again.
      const { client_event_id = randomUUID(), hold_minutes, payment, shares_table, ...body } = call.body;
      const before = db.get(reservations, params.reservation_id);
      if (before.status !== 'booked') refuse(422, 'reservation_not_open', { status: before.status });
      const change = changedIn(body, before);
      requireUnitRight(call, before.table_id, change.table_id);
      const after = { ...before, ...change };
      after.more_table_ids = moreTables(call, after, before.more_table_ids);
      if (change.booking_platform !== undefined || payment) refusePlatform(db, after, payment);
      // The agreed deposit can't fall below what has been paid: with 100,000 paid, a change to
      // 60,000 is kept as 100,000.
      if (before.dp_paid) after.dp_amount = Math.max(after.dp_amount ?? 0, before.dp_paid);
      if (change.table_id) tableAt(db, change.table_id, before.outlet_id);
      // Checked only if the hour really changes, so a party that is an hour late can still get
      // another name or size.
      if (change.reserved_for) refuseOtherTimes(change.reserved_for, now);
      // Whoever comes later also goes later.
      const packageId = hold_minutes ? body.rental_package_id : after.rental_package_id;
      // Without a new length the old one is used again, so a stay of 90 minutes keeps them at its
      // new hour. If a length is sent, the package comes from the same request and not from the
      // old row.
      Object.assign(
        after,
        unitHold(db, after, { minutes: hold_minutes ?? before.duration_minutes, packageId, before }),
      );
      // Compared after the hold is worked out, so a longer stay counts as a change too. As text,
      // null equals a missing value, and lists are compared with their order.
      const isElsewhere = (['table_id', 'more_table_ids', 'reserved_for', 'ends_at'] as const).some(
        (field) => String(after[field] ?? '') !== String(before[field] ?? ''),
      );
      // Who shares a table already goes on doing so, whatever else is changed.
      if (isElsewhere) refuseTaken(db, after, shares_table);
      const { id: _id, ...fields } = after;
      const changed = db.update(reservations, before.id, {
        ...fields,
        ...(after.rental_package_id !== before.rental_package_id && { package_since: now }),
        customer_id: db.find(customers, after.customer_id)?.id || null,
      });
      // The old table has lost its booking, which may matter to whoever plays there; the new one
      // is seen to when the answer is made.
      if (before.table_id !== changed.table_id) ringForBooking(call, before.table_id);
      return told(call, payment ? takeDeposit(call, changed, payment, client_event_id) : changed);
    },
  );

  route.post(
    '/v1/reservations/:reservation_id/status',
    { who, tells, fromQueue: true, body: SetReservationStatus, answer: SettledReservation },
    setReservationStatus,
  );
});

/**
 * What stays as it was is no change, though a till may send it along: its table may be gone by now, or its hour over, and
 * it was promised all the same.
 */
function changedIn<Body extends Partial<ReservationRow>>(body: Body, before: ReservationRow): Partial<Body> {
  // Makes null, missing and empty the same, and joins lists by commas, so that a field sent along
  // empty isn't taken for a change.
  const plain = (value: unknown) => (Array.isArray(value) ? value.join() : String(value ?? ''));
  // Hours are compared as moments, because the same one can be written in two ways: 10:00+07:00 is
  // 03:00Z.
  const isSame = (field: string, value: unknown) =>
    field === 'reserved_for'
      ? Date.parse(String(value)) === Date.parse(before.reserved_for)
      : plain(value) === plain(before[field as keyof ReservationRow]);
  // Null stays in if there was a value before, which is how a till clears a field; undefined is
  // dropped.
  return Object.fromEntries(
    Object.entries(body).filter(([field, value]) => value !== undefined && !isSame(field, value)),
  ) as Partial<Body>;
}

/** Says whether it changes anything for whoever plays there now. */
function told(call: BusinessCall, reservation: ReservationRow): SavedReservation {
  const rung = ringForBooking(call, reservation.table_id);
  return { ...withDeposit(call.db, reservation), ...(rung && { alarm_set_session_id: rung }) };
}

/**
 * With the limit of 30 minutes, a party due 20 minutes ago can be written down and one due 31
 * minutes ago can't.
 */
function refuseOtherTimes(reservedFor: string, now: string): void {
  refuseFar(reservedFor, now);
  if (Date.parse(reservedFor) < Date.parse(now) - PAST_MS) refuse(422, 'reservation_time_passed');
}
