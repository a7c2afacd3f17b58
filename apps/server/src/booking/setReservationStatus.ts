import { seatOf, tablesOf } from '@meradin/domain/booking/holds';
import { bookingNoShowAt, noShowRuleOf } from '@meradin/domain/booking/reservation';
import type {
  ReservationStatus,
  SetReservationStatus,
  SettledReservation,
} from '@meradin/wire/booking/reservations';
import { OPEN } from '../bills/openOrder.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { rentalOutlets } from '../rental/configRows.ts';
import { ringForBooking } from '../rental/ringForBooking.ts';
import { changeSeat } from './changeSeat.ts';
import { bringBackDeposit, bringToBillAt, keepDeposit } from './deposit.ts';
import { refuseSeated } from './refuseSeated.ts';
import { requireUnitRight, tableAt, takenBy } from './reservedTables.ts';
import { type ReservationRow, reservations } from './rows.ts';
import { settleDeposit, withDeposit } from './settleDeposit.ts';
import { unitHold } from './unitHold.ts';

const NEXT: Record<ReservationStatus, readonly ReservationStatus[]> = {
  booked: ['seated', 'cancelled', 'no_show'],
  seated: ['completed', 'booked'],
  // They come after all.
  no_show: ['seated', 'booked'],
  cancelled: ['booked'],
  completed: ['seated', 'booked'],
};

type Call = BusinessCall & { body: SetReservationStatus; params: { reservation_id: string } };

/** What has become of guests who had reserved: they sit, don't come, or are expected after all. */
export function setReservationStatus(call: Call): SettledReservation {
  const { db, now, params, body } = call;
  const { status } = body;
  const before = db.get(reservations, params.reservation_id);
  // A queue only tells who has come. Whether guests get money back is decided where the server hears it.
  if (call.isFromQueue && status !== 'seated') {
    refuse(422, 'reservation_not_open', { status: before.status });
  }
  // They have paid and left since.
  if (call.isFromQueue && before.status === 'completed') return withDeposit(db, before);
  const seat = body.seated_table_id && tableAt(db, body.seated_table_id, before.outlet_id);
  const isSame = before.status === status && (!seat || seatOf(before) === seat);
  if (isSame) return withDeposit(db, before);
  if (before.status === 'seated' && status === 'seated') {
    if (seat && body.moved_from === seatOf(before)) return withDeposit(db, changeSeat(call, before, seat));
    refuseSeated(db, before.contact_name, seatOf(before));
  }
  refuseStatus(call, before);
  if (status === 'booked') {
    return withDeposit(db, expectAtTableAgain(call, bringBackDeposit(call, before)));
  }
  const isSeated = status === 'seated';
  const cash = settleDeposit(call, isSeated ? bringBackDeposit(call, before) : before);
  const changed = db.update(reservations, before.id, {
    status,
    ...(isSeated && { seated_table_id: seat ?? before.table_id, seated_at: now }),
  });
  ringForBooking(call, changed.table_id);
  if (isSeated) bringToOpenBill(call, changed);
  return { ...withDeposit(db, changed), ...(cash > 0 && { cash_hand_over_minor: cash }) };
}

function refuseStatus(
  call: Call,
  { status: before, outlet_id, reserved_for, table_id }: ReservationRow,
): void {
  const { db, now, body } = call;
  const { status, deposit } = body;
  if (before !== status && !NEXT[before].includes(status)) {
    refuse(422, 'reservation_not_open', { status: before });
  }
  // Nobody is given up before they could have come.
  const missedFrom = bookingNoShowAt(
    Date.parse(reserved_for) / 1000,
    noShowRuleOf(db.find(rentalOutlets, outlet_id)?.settings).graceMin,
  );
  if (status === 'no_show' && missedFrom > Date.parse(now) / 1000) refuse(422, 'booking_no_show_too_early');
  // Who decides about their money has a right for that.
  const isDecided = deposit === 'keep' || deposit === 'return';
  if (['booked', 'cancelled', 'no_show'].includes(status) && !isDecided) requireUnitRight(call, table_id);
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
