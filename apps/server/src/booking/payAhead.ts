import { isExpected } from '@meradin/domain/booking/day/types';
import { BookingAnswer, NewBookingCode, PayBooking } from '@meradin/wire/booking/bookings';
import { QrisCharge } from '@meradin/wire/payment/qris';
import type { OrderRow } from '../bills/rows.ts';
import { totalOfPromised } from '../bills/workedOut.ts';
import type { BusinessCall, Telling } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import type { Db } from '../core/store/store.ts';
import { type Asking, hearOfAll } from '../payment/hearOf.ts';
import { codesAt, newCode } from '../payment/newCode.ts';
import { codeOf, type Ending, endCodes, type QrisChargeRow, qrisCharges } from '../payment/qrisCharges.ts';
import { requireRight } from '../session/approvals.ts';
import { lastClosedShiftAt, openShiftAt, shiftToBook } from '../shift/shiftRows.ts';
import { bookingOf, liveLines, noteEvent, tellSchedules } from './bookingOf.ts';
import { settingsOf } from './bookingSettings.ts';
import { isTaken } from './clashes.ts';
import { bookAhead, takeAhead } from './deposit.ts';
import { type BookingRow, serviceBookings } from './rows.ts';

const who = { canWithPin: 'booking.manage' } as const;
const MINUTE_MS = 60_000;

export const bookingPayRoutes = resource('booking_payments', (route) => {
  route.post(
    '/v1/bookings/:booking_id/pay',
    { who, fromQueue: true, body: PayBooking, answer: BookingAnswer },
    (call) => {
      const { db, params, body } = call;
      const booking = db.get(serviceBookings, params.booking_id);
      tellSchedules(call, booking);
      return { booking: bookingOf(db, pay(call, booking, body.payment, body.client_event_id)) };
    },
  );

  route.post(
    '/v1/bookings/:booking_id/qris',
    {
      who,
      body: NewBookingCode,
      answer: QrisCharge,
      prepare: async (call) => {
        const { db, body, params, now } = call;
        const { outlet_id } = refuseCode(call, params.booking_id, body.amount);
        await hearOfCodes(call, params.booking_id);
        const known = codesOf(db, params.booking_id);
        const paid = known.find(({ status, order_id }) => status === 'settled' && !order_id);
        if (paid) return { known: paid };
        // Another till, or this one before it was switched off, shows the same code.
        const same = known.find(
          ({ status, amount, expires_at }) =>
            status === 'pending' && amount === body.amount && expires_at > now,
        );
        if (same) return { known: same };
        return { made: await newCode(call, outlet_id, body.amount) };
      },
    },
    (call) => {
      const { db, body, params, ready, user } = call;
      const booking = refuseCode(call, params.booking_id, body.amount);
      if (!ready.made) return codeOf(ready.known);
      endCodes(call, codesOf(db, booking.id));
      if (booking.status === 'pending_dp') {
        db.update(serviceBookings, booking.id, heldForCode(call, booking.outlet_id));
        tellSchedules(call, booking);
      }
      return codeOf(db.insert(qrisCharges, { ...ready.made, booking_id: booking.id, asked_by: user.id }));
    },
  );
});

/** A code can't be taken back once somebody has scanned it: what it is for must still be there. */
function refuseCode(call: BusinessCall, bookingId: string, amount: number): BookingRow {
  const { db } = call;
  requireRight(call, 'sales.payment.take');
  const booking = db.get(serviceBookings, bookingId);
  codesAt(call, booking.outlet_id);
  shiftToBook(db, booking.outlet_id);
  refuseMoney(db, booking, amount);
  const isGone = booking.status === 'pending_dp' && isTaken({ ...call, isFromQueue: true }, booking);
  return isGone ? refuse(409, 'booking_hold_expired') : booking;
}

function refuseMoney(db: Db, booking: BookingRow, amount: number): void {
  const { status, dp_paid, outlet_id } = booking;
  if (!isExpected(booking)) refuse(422, 'booking_status_invalid', { details: { status } });
  if (dp_paid + amount > totalOfPromised(db, outlet_id, liveLines(booking)))
    refuse(422, 'booking_dp_paid_in_full');
}

const codesOf = (db: Db, booking_id: string): QrisChargeRow[] => db.list(qrisCharges, { booking_id });

/** Nobody shall pay the code of a visit that is paid, or called off. */
export const endBookingCodes = (call: Ending, { id }: Pick<BookingRow, 'id'>): void =>
  endCodes(call, codesOf(call.db, id));

/** The gateway's notice of a paid code may have got lost. */
export const hearOfCodes = (call: Asking, bookingId: string): Promise<void> =>
  hearOfAll(call, codesOf(call.db, bookingId));

export const bookHeardCodes = (telling: Telling, bookingId: string): void => {
  for (const charge of codesOf(telling.db, bookingId)) bookBookingCode(telling, charge);
};

/** So long the hour is kept for a customer who is about to pay by code. */
export const heldForCode = ({ db, now }: Pick<BusinessCall, 'db' | 'now'>, outletId: string) => {
  const until = Date.parse(now) + settingsOf(db, outletId).dp_hold_min * MINUTE_MS;
  return {
    status: 'pending_dp' as const,
    dp_intent: 'aggregator' as const,
    hold_expires_at: new Date(until).toISOString(),
  };
};

export const isHeld = (
  { now }: Pick<BusinessCall, 'now'>,
  { hold_expires_at }: Pick<BookingRow, 'hold_expires_at'>,
): boolean => !hold_expires_at || hold_expires_at > now;

/** Money for a visit to come. Whoever has nothing left to pay for pays nothing, unless it has happened. */
export function pay(
  call: BusinessCall,
  before: BookingRow,
  payment: PayBooking['payment'],
  client_event_id: string,
): BookingRow {
  const code = payment.code_id
    ? codesOf(call.db, before.id).find(
        ({ id, amount }) => id === payment.code_id && amount === payment.amount,
      )
    : undefined;
  // It has come, and is booked already.
  if (code?.order_id) return before;
  if (!call.isFromQueue) refuseMoney(call.db, before, payment.amount);
  // Its hour was kept for a while only, and may be somebody else's by now.
  const conflicted = before.status === 'pending_dp' ? isTaken(call, before) : before.conflicted;
  const order = takeAhead(call, before, payment, client_event_id, code?.id);
  endBookingCodes(call, before);
  return notePaid(call, before, payment, { order, conflicted });
}

/**
 * The customer has paid the code, whoever still waits for it. Was the hour kept too long ago, and is somebody else's by
 * now, a person has to decide about the money.
 */
export function bookBookingCode(telling: Telling, charge: QrisChargeRow): void {
  const { db, now } = telling;
  const { id: chargeId, booking_id, asked_by, order_id, status, amount } = charge;
  if (!booking_id || !asked_by || order_id || status !== 'settled') return;
  const before = db.get(serviceBookings, booking_id);
  const isGone = before.status === 'pending_dp' && isTaken({ db, now, isFromQueue: true }, before);
  const booking = isGone
    ? db.update(serviceBookings, booking_id, {
        status: 'cancelled',
        cancelled_at: now,
        cancel_reason: 'hold_expired',
        hold_expires_at: null,
      })
    : before;
  if (isGone) noteEvent(telling, booking, 'booking.hold_expired');
  const shift = openShiftAt(db, before.outlet_id) ?? lastClosedShiftAt(db, before.outlet_id)!;
  const payment = { method: 'qris_dynamic', amount };
  const ahead = { shift, userId: asked_by, eventId: chargeId, isPaid: true, chargeId };
  const order = bookAhead(telling, booking, payment, ahead);
  notePaid({ ...telling, user: { id: asked_by } }, booking, payment, {
    order,
    conflicted: before.conflicted,
  });
  tellSchedules(telling, booking);
}

function notePaid(
  call: Pick<Telling, 'db' | 'now'> & { user: { id: string } },
  before: BookingRow,
  { amount, method }: PayBooking['payment'],
  { order, conflicted }: { order: OrderRow; conflicted: boolean },
): BookingRow {
  const isOver = !isExpected(before);
  // What has gone onto a bill stays there.
  const dp_paid = order.grand_total;
  noteEvent(call, before, 'booking.dp_received', { amount, method, ...(isOver && { after_cancel: true }) });
  return call.db.update(serviceBookings, before.id, {
    dp_order_id: order.id,
    dp_paid,
    dp_amount: Math.max(before.dp_amount ?? 0, dp_paid),
    dp_intent: 'now',
    ...(before.status === 'pending_dp' && { status: 'booked', hold_expires_at: null, conflicted }),
    // It was decided about other money.
    dp_outcome: null,
    ...(isOver && { paid_after_end: true }),
  });
}
