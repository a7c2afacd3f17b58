import { randomUUID } from 'node:crypto';
import { HOLD_LATE_MS, seatOf, tablesOf } from '@meradin/domain/booking/holds';
import { holderOf, promisedUntil } from '@meradin/domain/booking/promised';
import { bookingNoShowAt, noShowRuleOf } from '@meradin/domain/booking/reservation';
import {
  NewReservation,
  type Reservation,
  ReservationChange,
  ReservationList,
  ReservationQuery,
  type ReservationStatus,
  SavedReservation,
  SetReservationStatus,
  SettledReservation,
} from '@meradin/wire/booking/reservations';
import { OPEN } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { customers } from '../customers/rows.ts';
import { answerReservation } from '../guests/siteReserve.ts';
import { outlets } from '../outlet/outlets.ts';
import { rentalOutlets, rentalUnits } from '../rental/configRows.ts';
import { ringForBooking } from '../rental/ringForBooking.ts';
import { permit } from '../session/approvals.ts';
import { floorTables } from '../tables/tables.ts';
import { changeSeat } from './changeSeat.ts';
import { bringBackDeposit, bringToBillAt, keepDeposit, takeDeposit } from './deposit.ts';
import { refuseFar } from './refuseFar.ts';
import { refuseSeated } from './refuseSeated.ts';
import { type ReservationRow, reservations } from './rows.ts';
import { DEPOSIT_WAITS, settleDeposit, withDeposit } from './settleDeposit.ts';
import { refusePlatform, unitHold } from './unitHold.ts';

const who = { can: 'sales.order.create' } as const;
const tells = 'tables_changed';

/** Guests who are this late may still be written down: they are on the phone, looking for the way. */
const PAST_MS = 30 * 60_000;

const NEXT: Record<ReservationStatus, readonly ReservationStatus[]> = {
  booked: ['seated', 'cancelled', 'no_show'],
  seated: ['completed', 'booked'],
  // They come after all.
  no_show: ['seated', 'booked'],
  cancelled: ['booked'],
  completed: ['seated', 'booked'],
};

/** They sit there, or somebody has still to say what becomes of their deposit. */
const isUnsettled = ({ status, dp_paid, dp_waits }: Reservation) =>
  status === 'seated' || dp_waits || (status === 'booked' && (dp_paid ?? 0) > 0);

export const reservationRoutes = resource('reservations', (route) => {
  route.get(
    '/v1/reservations',
    { who: { can: 'reservation.view' }, query: ReservationQuery, answer: ReservationList },
    ({ db, query: { outlet_id, from, to, status } }) => {
      const { id } = db.get(outlets, outlet_id);
      // Tills ask all day long, and what was over last year needn't be looked at one by one.
      const found = db.where(
        reservations,
        `outlet_id = :outlet AND (status = 'seated' OR (status = 'booked' AND dp_paid > 0)
          OR COALESCE(block_until, ends_at, reserved_for) >= :since OR (${DEPOSIT_WAITS}))
         ORDER BY reserved_for`,
        { outlet: id, since: from ? new Date(Date.parse(from) - HOLD_LATE_MS).toISOString() : '' },
      );
      const rows = found
        .filter((row) => !status || [status].flat().includes(row.status))
        .map((row) => withDeposit(db, row));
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
    const wanted = {
      ...place,
      contact_name: body.contact_name.trim(),
      customer_id: db.find(customers, body.customer_id)?.id || null,
      ...unitHold(db, place, { minutes, packageId: body.rental_package_id }),
    };
    refuseOtherTimes(wanted.reserved_for, now);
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
      const { client_event_id = randomUUID(), hold_minutes, payment, shares_table, ...body } = call.body;
      const before = db.get(reservations, params.reservation_id);
      if (before.status !== 'booked') refuse(422, 'reservation_not_open', { status: before.status });
      const change = changedIn(body, before);
      requireUnitRight(call, before.table_id, change.table_id);
      const after = { ...before, ...change };
      after.more_table_ids = moreTables(call, after, before.more_table_ids);
      if (change.booking_platform !== undefined || payment) refusePlatform(db, after, payment);
      if (before.dp_paid) after.dp_amount = Math.max(after.dp_amount ?? 0, before.dp_paid);
      if (change.table_id) tableAt(db, change.table_id, before.outlet_id);
      if (change.reserved_for) refuseOtherTimes(change.reserved_for, now);
      // Whoever comes later also goes later.
      const packageId = hold_minutes ? body.rental_package_id : after.rental_package_id;
      Object.assign(
        after,
        unitHold(db, after, { minutes: hold_minutes ?? before.duration_minutes, packageId, before }),
      );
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
      if (before.table_id !== changed.table_id) ringForBooking(call, before.table_id);
      return told(call, payment ? takeDeposit(call, changed, payment, client_event_id) : changed);
    },
  );

  route.post(
    '/v1/reservations/:reservation_id/status',
    { who, tells, fromQueue: true, body: SetReservationStatus, answer: SettledReservation },
    (call) => {
      const { db, now, params, body } = call;
      let before = db.get(reservations, params.reservation_id);
      // A queue only tells who has come. Whether guests get money back is decided where the server hears it.
      if (call.isFromQueue && body.status !== 'seated') {
        refuse(422, 'reservation_not_open', { status: before.status });
      }
      // They have paid and left since.
      if (call.isFromQueue && before.status === 'completed') return withDeposit(db, before);
      const seat = body.seated_table_id && tableAt(db, body.seated_table_id, before.outlet_id);
      const isSame = before.status === body.status && (!seat || seatOf(before) === seat);
      if (isSame) return withDeposit(db, before);
      if (before.status === 'seated' && body.status === 'seated') {
        if (seat && body.moved_from === seatOf(before))
          return withDeposit(db, changeSeat(call, before, seat));
        refuseSeated(db, before.contact_name, seatOf(before));
      }
      if (before.status !== body.status && !NEXT[before.status].includes(body.status)) {
        refuse(422, 'reservation_not_open', { status: before.status });
      }
      // Nobody is given up before they could have come.
      const missedFrom = bookingNoShowAt(
        Date.parse(before.reserved_for) / 1000,
        noShowRuleOf(db.find(rentalOutlets, before.outlet_id)?.settings).graceMin,
      );
      if (body.status === 'no_show' && missedFrom > Date.parse(now) / 1000)
        refuse(422, 'booking_no_show_too_early');
      // Who decides about their money has a right for that.
      const isDecided = body.deposit === 'keep' || body.deposit === 'return';
      if (['booked', 'cancelled', 'no_show'].includes(body.status) && !isDecided)
        requireUnitRight(call, before.table_id);
      if (body.status === 'booked' || body.status === 'seated') before = bringBackDeposit(call, before);
      if (body.status === 'booked') return withDeposit(db, expectAtTableAgain(call, before));
      const cash = settleDeposit(call, before);
      const isSeated = body.status === 'seated';
      const changed = db.update(reservations, before.id, {
        status: body.status,
        seated_table_id: isSeated ? (seat ?? before.table_id) : before.seated_table_id,
        seated_at: isSeated ? now : before.seated_at,
      });
      ringForBooking(call, changed.table_id);
      if (isSeated) bringToOpenBill(call, changed);
      return { ...withDeposit(db, changed), ...(cash > 0 && { cash_hand_over_minor: cash }) };
    },
  );
});

/**
 * What stays as it was is no change, though a till may send it along: its table may be gone by now, or its hour over, and
 * it was promised all the same.
 */
function changedIn<Body extends Partial<ReservationRow>>(body: Body, before: ReservationRow): Partial<Body> {
  const plain = (value: unknown) => (Array.isArray(value) ? value.join() : String(value ?? ''));
  const isSame = (field: string, value: unknown) =>
    field === 'reserved_for'
      ? Date.parse(String(value)) === Date.parse(before.reserved_for)
      : plain(value) === plain(before[field as keyof ReservationRow]);
  return Object.fromEntries(
    Object.entries(body).filter(([field, value]) => value !== undefined && !isSame(field, value)),
  ) as Partial<Body>;
}

/** The hours of a unit are sold: to keep them for somebody, or to give them up, takes a right of its own. */
function requireUnitRight(call: BusinessCall, ...tables: (string | null | undefined)[]): void {
  const unit = tables.find((id) => call.db.find(rentalUnits, id));
  if (unit) permit(call, call.user, { capability: 'rental.booking.manage', subject: unit });
}

/** Says whether it changes anything for whoever plays there now. */
function told(call: BusinessCall, reservation: ReservationRow): SavedReservation {
  const rung = ringForBooking(call, reservation.table_id);
  return { ...withDeposit(call.db, reservation), ...(rung && { alarm_set_session_id: rung }) };
}

/**
 * A colleague may have begun their order already. At the other tables of a large party, others may still sit: a bill there
 * is theirs when it has their name.
 */
function bringToOpenBill(call: BusinessCall, row: ReservationRow): void {
  const { db } = call;
  const tables = tablesOf(row);
  const isAside = ({ table_id }: OrderRow) => table_id !== seatOf(row);
  const open = db
    .list(orders, { outlet_id: row.outlet_id, status: OPEN })
    .filter(({ table_id }) => tables.includes(table_id ?? ''))
    .sort((a, b) => Number(isAside(a)) - Number(isAside(b)));
  const others = open.filter((bill) => isAside(bill) && !bill.customer_id && !bill.customer_name?.trim());
  if (others.length > 0) {
    db.update(reservations, row.id, { strangers: [...(row.strangers ?? []), ...others.map(({ id }) => id)] });
  }
  for (const bill of open) bringToBillAt(call, bill);
}

/** At the table they had booked, unless it was promised to others since. */
function expectAtTableAgain(call: BusinessCall, before: ReservationRow): SettledReservation {
  const { db } = call;
  // Who plays by the hour has brought it to their session.
  if (!before.arrived_session_id) keepDeposit(call, before);
  const back = { ...before, seated_table_id: null };
  // Who sat at their own table has had it all the time.
  const hasKept = before.status === 'seated' && seatOf(before) === before.table_id;
  const holder = hasKept ? undefined : takenBy(db, back);
  const { duration_minutes: minutes, rental_package_id: packageId } = before;
  const changed = db.update(reservations, before.id, {
    status: 'booked',
    seated_table_id: null,
    seated_at: null,
    ...(holder && { table_id: null, ...unitHold(db, { ...back, table_id: null }, { minutes, packageId }) }),
  });
  ringForBooking(call, changed.table_id);
  if (!holder) return changed;
  const { contact_name, reserved_for } = holder;
  return { ...changed, table_holder: { contact_name, reserved_for } };
}

function tableAt(db: Db, id: string, outletId: string): string {
  const table = db.get(floorTables, id);
  if (table.outlet_id !== outletId || table.archived_at) refuse(422, 'table_unknown');
  return table.id;
}

/** Beside the first one, those that they had before included. What is rented by the hour is booked by itself. */
function moreTables(
  { db }: BusinessCall,
  {
    outlet_id,
    table_id,
    more_table_ids = [],
  }: Pick<ReservationRow, 'outlet_id' | 'table_id' | 'more_table_ids'>,
  known: readonly string[] = [],
): string[] {
  const isUnit = (id: string) => db.find(rentalUnits, id) !== undefined;
  if (!table_id || isUnit(table_id)) return [];
  const others = more_table_ids.filter((id) => id !== table_id);
  return others.map((id) => {
    if (known.includes(id)) return id;
    return isUnit(id) ? refuse(422, 'table_unknown') : tableAt(db, id, outlet_id);
  });
}

function refuseOtherTimes(reservedFor: string, now: string): void {
  refuseFar(reservedFor, now);
  if (Date.parse(reservedFor) < Date.parse(now) - PAST_MS) refuse(422, 'reservation_time_passed');
}

type Wanted = Pick<
  ReservationRow,
  'outlet_id' | 'table_id' | 'more_table_ids' | 'reserved_for' | 'ends_at'
> & { id?: string };

function takenBy(db: Db, wanted: Wanted): ReservationRow | undefined {
  if (!wanted.table_id) return undefined;
  const { outlet_id } = wanted;
  return holderOf(db.list(reservations, { outlet_id, status: ['booked', 'seated'] }), wanted);
}

/** Nobody is promised a table that others have for the same hours, unless somebody insists; a unit's hours are sold. */
function refuseTaken(db: Db, wanted: Wanted, isShared = false): void {
  const holder = takenBy(db, wanted);
  if (!holder || (isShared && !wanted.ends_at)) return;
  const { id, contact_name, reserved_for, party_size } = holder;
  refuse(422, 'table_reserved', { holder: { id, contact_name, reserved_for, party_size } });
}
