import { ratesChanged } from '@meradin/domain/booking/day/arrivals';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { visitCart } from './openVisitBill';
import { visitTotal } from './visitTotal';

/** What a visit costs by the taxes of today, and by those that the customer has heard; null where it is the same. */
export function newTotal(
  booking: ShownBooking,
  outlet: Outlet | undefined,
): { before: number; now: number } | null {
  const { rates_seen: seen } = booking;
  if (!outlet || !seen || !ratesChanged(booking, outlet)) return null;
  const { order = [] } = visitCart(booking);
  const heard = { ppn_rate: seen.ppn_rate, default_service_charge_pct: seen.service_charge_pct };
  const [before, now] = [visitTotal(order, { ...outlet, ...heard }), visitTotal(order, outlet)];
  return before === now ? null : { before, now };
}
