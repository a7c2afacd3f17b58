import type { NewReservation, ReservationChange, SavedReservation } from '@meradin/wire/booking/reservations';
import type { WriteOptions } from '../http/request';
import { PENDING_BOOKINGS_KEY } from '../storage/keys';
import { createOpenPayments } from '../write/openPayments';
import { changeReservation, createReservation } from './reservations';

/** Guests who have paid ahead, as they were written down. */
export interface PaidBooking {
  clientEventId: string;
  /** Of a reservation that stood before. */
  id?: string;
  body: NewReservation;
  /** What of it is new there; missing where an earlier version has written it down. */
  change?: ReservationChange;
}

const bookings = createOpenPayments<PaidBooking>(PENDING_BOOKINGS_KEY, ({ clientEventId }) => clientEventId);
/** Those of which nobody knows whether the server has them: the money is in the drawer. */
export const useUncertainBookings = bookings.useAll;
export const forgetPendingBooking = bookings.forget;

/** How many of them hold up whoever wants to leave the business, or one of its outlets. */
export const pendingBookingCount = (tenantId: string, outletId?: string): number =>
  bookings.ofBusiness(tenantId).filter(({ body }) => !outletId || body.outlet_id === outletId).length;
export const forgetPendingBookingsOf = bookings.forgetBusiness;

/** However often it is pressed, the same guests with the same money reach the server. */
export const saveBooking = (wanted: PaidBooking, request?: WriteOptions): Promise<SavedReservation> =>
  bookings.pay(wanted, ({ id, body, change }) => {
    if (!id) return createReservation(body, request);
    const { outlet_id: _outlet, site_request_id: _site, client_event_id, payment, ...all } = body;
    return changeReservation(id, { ...(change ?? all), client_event_id, payment }, request);
  });
