import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { ratesChanged } from '@meradin/domain/booking/day/arrivals';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { ShownBooking } from '../../api/booking/bookingOverlay';
import { emptyCart } from '../../cart/cart';
import { getCatalog } from '../../catalog/useCatalog';
import { taxContextForCart } from '../../order/taxContext';
import { visitCart } from './openVisitBill';

/** What a visit costs by the taxes of today, and by those that the customer has heard; null where it is the same. */
export function newTotal(
  booking: ShownBooking,
  outlet: Outlet | undefined,
): { before: number; now: number } | null {
  const { rates_seen: seen } = booking;
  if (!outlet || !seen || !ratesChanged(booking, outlet)) return null;
  const { order = [] } = visitCart(booking);
  const totalAt = (at: Outlet) =>
    computeCartTotals(order, taxContextForCart(emptyCart, at, getCatalog().knownItemsById, undefined)).total;
  const heard = { ppn_rate: seen.ppn_rate, default_service_charge_pct: seen.service_charge_pct };
  const [before, now] = [totalAt({ ...outlet, ...heard }), totalAt(outlet)];
  return before === now ? null : { before, now };
}
