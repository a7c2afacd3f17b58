import { percentBp } from '@meradin/domain/bill/outletCharges';
import {
  type BookingCancelInput,
  type BookingCancelOutcome,
  serviceBookingCancelOutcome,
} from '@meradin/domain/booking/cancelOutcome';
import { isExpected } from '@meradin/domain/booking/day/types';
import { isSamePerson } from '@meradin/domain/booking/samePerson';
import { addDays } from '@meradin/domain/schedule/businessDay';
import {
  BookingAnswer,
  CancelBooking,
  CancelledBooking,
  RestoreBooking,
} from '@meradin/wire/booking/bookings';
import { keepMoney, releaseMoney } from '../bills/keptMoney.ts';
import { heldFor } from '../bills/money.ts';
import { type OrderRow, orders } from '../bills/rows.ts';
import { totalOfPromised } from '../bills/workedOut.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { businessDate, endOfDay } from '../outlet/businessDate.ts';
import { outlets } from '../outlet/outlets.ts';
import { type GivenApproval, permit } from '../session/approvals.ts';
import { openShiftAt } from '../shift/shiftRows.ts';
import { returnMoney } from '../transactions/returnMoney.ts';
import { noteReversal, voidOrder } from '../transactions/voidOrder.ts';
import { bookingOf, liveLines, noteEvent, tellSchedules } from './bookingOf.ts';
import { agreedRules } from './bookingSettings.ts';
import { endClashes, isTaken } from './clashes.ts';
import { endedAs, takeOut } from './deposit.ts';
import { endBookingCodes } from './payAhead.ts';
import { type BookingRow, serviceBookings } from './rows.ts';
import { waitingDeposit } from './waitingDeposit.ts';

const who = { canWithPin: 'booking.manage' } as const;

export const bookingEndRoutes = resource('booking_ends', (route) => {
  route.post(
    '/v1/bookings/:booking_id/cancel',
    { who, body: CancelBooking, answer: CancelledBooking },
    (call) => {
      const { db, params, body } = call;
      const before = db.get(serviceBookings, params.booking_id);
      const hasLeft = before.status === 'done' && waitingDeposit(call, before) !== null;
      const isOver = before.status === 'cancelled' || before.status === 'no_show' || hasLeft;
      if (!isOver && !isExpected(before)) {
        refuse(422, 'booking_status_invalid', { details: { status: before.status } });
      }
      const reason = before.status === 'no_show' ? 'no_show' : 'shop';
      const cash = body.choice === 'ask' ? 0 : settleMoney(call, before, { reason, choice: body.choice });
      const isNews = !isOver;
      const after = isNews
        ? db.update(serviceBookings, before.id, {
            status: 'cancelled',
            cancelled_at: call.now,
            cancel_reason: body.asked_by ?? 'shop',
          })
        : db.get(serviceBookings, before.id);
      if (isNews) {
        noteEvent(call, after, 'booking.cancelled', { asked_by: body.asked_by ?? 'shop' });
        endClashes(call, after.outlet_id);
        endBookingCodes(call, after);
      }
      tellSchedules(call, after);
      return { booking: bookingOf(db, after), cash_hand_over_minor: cash };
    },
  );

  route.post(
    '/v1/bookings/:booking_id/restore',
    { who, body: RestoreBooking, answer: BookingAnswer },
    (call) => {
      const { db, params } = call;
      const before = db.get(serviceBookings, params.booking_id);
      if (before.status === 'booked') return { booking: bookingOf(db, before) };
      if (!['cancelled', 'no_show'].includes(before.status)) {
        refuse(422, 'booking_status_invalid', { details: { status: before.status } });
      }
      const conflicted = isTaken(call, before);
      const after = db.update(serviceBookings, before.id, {
        status: 'booked',
        conflicted,
        cancel_reason: null,
        cancelled_at: null,
        ...undoSettled(call, before),
      });
      noteEvent(call, after, 'booking.restored');
      tellSchedules(call, after);
      return { booking: bookingOf(db, after) };
    },
  );
});

/**
 * They come after all: whatever was decided about their money is undone as far as it is still here. What has gone back to
 * them, or was earned in a shift that is over, pays for nothing any more.
 */
export function undoSettled(
  call: BusinessCall,
  { dp_order_id, dp_outcome }: BookingRow,
): Partial<BookingRow> {
  const { db } = call;
  const ahead = dp_order_id ? db.get(orders, dp_order_id) : null;
  if (ahead) releaseMoney(call, ahead);
  const order = waitingDeposit(call, { dp_order_id });
  return {
    dp_order_id: order?.id ?? null,
    dp_paid: order ? heldFor(db, order) : 0,
    // Nobody is asked once more for what the house has kept.
    ...(!order && (dp_outcome === 'forfeit' || dp_outcome === 'split') && { dp_amount: null }),
    dp_outcome: null,
    credit_expires_at: null,
    paid_after_end: false,
  };
}

type Reason = BookingCancelInput['reason'];

/** What the outlet's rule, or whoever decides instead, makes of money that was paid ahead. */
export function outcomeOf(
  { db, now }: Pick<BusinessCall, 'db' | 'now'>,
  booking: BookingRow,
  paid: number,
  { reason, choice = null }: { reason: Reason; choice?: BookingCancelInput['choice'] | undefined },
): BookingCancelOutcome {
  const { starts_at, cancelled_at } = booking;
  // It counts when they called it off, not when somebody decides.
  const minutes = Math.floor((Date.parse(starts_at) - Date.parse(cancelled_at ?? now)) / 60_000);
  const rule = agreedRules(db, booking);
  return serviceBookingCancelOutcome({ rule, paid, reason, choice, minutes_before: Math.max(0, minutes) });
}

/**
 * They don't come: what they have paid goes back, waits for another visit, or is the house's, all in this one write.
 * Answers the cash to hand over. Once it is decided, another press changes nothing.
 */
function settleMoney(
  call: BusinessCall,
  booking: BookingRow,
  decision: { reason: Reason; choice: BookingCancelInput['choice'] | undefined },
): number {
  const order = waitingDeposit(call, booking);
  const isDecided = booking.dp_outcome !== null && booking.dp_outcome !== 'credit';
  // Credit may still be given back; without another word it stays what it is.
  if (!order || isDecided || (booking.dp_outcome === 'credit' && !decision.choice)) return 0;
  const due = outcomeOf(call, booking, heldFor(call.db, order), decision);
  const approval = due.needs_manage
    ? permit(call, { capability: 'booking.dp.manage', subject: booking.id })
    : null;
  return carryOut(call, booking, order, due, approval);
}

/** Also for what a customer decides on their own page: there nobody stands at a drawer, so nothing goes back at once. */
export function carryOut(
  call: BusinessCall,
  booking: BookingRow,
  order: OrderRow,
  { outcome, refund, forfeit, credit }: BookingCancelOutcome,
  approval: GivenApproval | null,
): number {
  const { db, now, user } = call;
  if (outcome === 'ask' || outcome === 'none') return 0;
  if (refund > 0 && !openShiftAt(db, booking.outlet_id)) refuse(422, 'booking_settle_needs_shift');
  const reversal = { author: user, approval, reason: endedAs(booking.status) };
  const cash = refund > 0 ? giveBack(call, order, refund, reversal) : 0;
  if (forfeit > 0) keepDeposit(call, booking, order);
  const { credit_valid_days } = agreedRules(db, booking);
  const outlet = db.get(outlets, booking.outlet_id);
  db.update(serviceBookings, booking.id, {
    dp_outcome: outcome,
    ...(outcome !== 'credit' && { dp_paid: 0 }),
    credit_expires_at:
      credit > 0 ? endOfDay(outlet, addDays(businessDate(outlet, now), credit_valid_days)) : null,
  });
  noteEvent(call, booking, 'booking.dp_settled', { outcome, refund, forfeit, credit });
  return cash;
}

function giveBack(
  call: BusinessCall,
  order: OrderRow,
  refund: number,
  reversal: Parameters<typeof voidOrder>[2],
): number {
  const { db, now, user } = call;
  if (refund === heldFor(db, order)) return voidOrder(call, order, reversal).cash_hand_over_minor;
  const { cash } = returnMoney(db, order, refund, { at: now, userId: user.id });
  noteReversal(call, order, 'refund', reversal);
  return cash.handOver;
}

/** It bears the tax that the services would have borne. */
function keepDeposit(call: BusinessCall, { outlet_id }: BookingRow, order: OrderRow): void {
  const bp = percentBp(call.db.get(outlets, outlet_id).ppn_rate);
  keepMoney(call, order, { name: 'DP hangus', tax: { code: 'PPN', bp } });
}

/** Money of a visit that was called off pays ahead for this one. What it doesn't need stays with them. */
export function takeCredit(call: BusinessCall, booking: BookingRow, fromId: string): BookingRow {
  const { db } = call;
  const from = db.get(serviceBookings, fromId);
  const order = waitingDeposit(call, from);
  const isOpen = from.outlet_id === booking.outlet_id && from.dp_outcome === 'credit';
  if (!order || !isOpen) return refuse(422, 'booking_dp_already_settled');
  if (!isSamePerson(from, booking))
    refuse(422, 'booking_credit_of_other', { details: { name: from.contact_name } });
  const held = heldFor(db, order);
  const dp_paid = Math.min(held, totalOfPromised(db, booking.outlet_id, liveLines(booking)));
  if (dp_paid === 0) return booking;
  const isAll = dp_paid === held;
  const ahead = isAll ? order : takeOut(call, order, dp_paid);
  db.update(
    serviceBookings,
    from.id,
    isAll ? { dp_order_id: null, dp_paid: 0, credit_expires_at: null } : { dp_paid: held - dp_paid },
  );
  noteEvent(call, from, 'booking.credit_used', { booking_id: booking.id, amount: dp_paid });
  return db.update(serviceBookings, booking.id, {
    dp_order_id: ahead.id,
    dp_paid,
    dp_amount: dp_paid,
    dp_intent: 'now',
  });
}
