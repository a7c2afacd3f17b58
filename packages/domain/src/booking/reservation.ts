import { mulDivHalfUp } from '../money/mulDiv.ts';
import { RentalPriceError } from '../rental/types.ts';

// Reservations of rental units count in epoch seconds.

/** What goes back when a reservation with a down payment is cancelled. */
export interface ReservationCancelRule {
  /** Cancelled this many hours ahead, everything goes back; null for never. */
  cancelFullHours?: number | null;
  /** The percentage that goes back on a later cancel. */
  cancelPartialPct: number;
}

export interface BookingRefundInput {
  rule: ReservationCancelRule;
  dpAmount: number;
  reservedFor: number;
  cancelledAt: number;
}

export interface BookingRefund {
  refund: number;
  forfeit: number;
}

/** Until when a reservation keeps its unit, cleaning included. */
export function bookingBlockUntil(end: number, bufferMin: number): number {
  requireRule(bufferMin >= 0);
  return end + bufferMin * 60;
}

/** From when on guests who haven't come count as not coming. */
export function bookingNoShowAt(reservedStart: number, graceMin: number): number {
  return reservedStart + Math.max(0, graceMin) * 60;
}

export function bookingRefund({
  rule: { cancelFullHours = null, cancelPartialPct },
  dpAmount,
  reservedFor,
  cancelledAt,
}: BookingRefundInput): BookingRefund {
  requireRule(dpAmount >= 0 && cancelPartialPct >= 0 && cancelPartialPct <= 100);
  requireRule(cancelFullHours === null || cancelFullHours >= 0);
  const inTime = cancelFullHours !== null && reservedFor - cancelledAt >= cancelFullHours * 3_600;
  const refund = inTime ? dpAmount : mulDivHalfUp(dpAmount, cancelPartialPct, 100);
  return { refund, forfeit: dpAmount - refund };
}

function requireRule(valid: boolean): void {
  if (!valid) throw new RentalPriceError('booking_rule_invalid');
}

/** What an outlet has settled about guests who cancel; null where somebody decides each time. */
export function cancelRuleOf(settings: Readonly<Record<string, unknown>> = {}): ReservationCancelRule | null {
  const { cancel_full_hours: hours, cancel_partial_pct: percent } = settings;
  if (typeof hours !== 'number' || hours < 0) return null;
  const cancelPartialPct = typeof percent === 'number' ? Math.min(100, Math.max(0, Math.round(percent))) : 0;
  return { cancelFullHours: hours, cancelPartialPct };
}

/** What an outlet has settled about guests who don't come. */
export interface ReservationNoShowRule {
  /** So long after their time they are waited for. */
  graceMin: number;
  /** Whether what they have paid ahead is the house's then; null where somebody decides each time. */
  forfeit: boolean | null;
}

export function noShowRuleOf(settings: Readonly<Record<string, unknown>> = {}): ReservationNoShowRule {
  const { no_show_grace_min: minutes, no_show_forfeit: forfeit } = settings;
  return {
    graceMin: typeof minutes === 'number' ? Math.max(0, minutes) : 0,
    forfeit: typeof forfeit === 'boolean' ? forfeit : null,
  };
}
