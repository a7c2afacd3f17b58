import type { BookingAnswer, ServiceBooking, SetBookingStatus } from '@meradin/wire/booking/bookings';
import { showBooking } from '../../booking/bookings';
import { sendEntry } from '../drainRequest';
import { type DrainStep, notYetSynced } from '../step';
import { settled } from './settled';

export const drainServiceBookingCreate: DrainStep<'serviceBookingCreate'> = (entry) =>
  settled(
    sendEntry<ServiceBooking>(entry, 'POST', '/v1/bookings', {
      ...entry.body,
      authored_offline: true,
    }).then(showBooking),
  );

export const drainServiceBookingStatus: DrainStep<'serviceBookingStatus'> = async (entry) => {
  const orphan = notYetSynced('parent tab', entry.orderId);
  if (orphan) return orphan;
  const body = {
    client_event_id: entry.clientEventId,
    to: entry.to,
    guests: entry.guests,
    device_id: entry.deviceId || undefined,
    // Also of who didn't come: nobody may be given up before their time.
    arrived_at: entry.clientCreatedAt ?? entry.enqueuedAt,
    ...(entry.to === 'arrived' && {
      reassign: entry.reassign?.length ? entry.reassign : undefined,
    }),
  } satisfies SetBookingStatus;
  const path = `/v1/bookings/${encodeURIComponent(entry.bookingId)}/status`;
  return settled(sendEntry<ServiceBooking>(entry, 'POST', path, body).then(showBooking));
};

export const drainServiceBookingPay: DrainStep<'serviceBookingPay'> = (entry) => {
  const path = `/v1/bookings/${encodeURIComponent(entry.bookingId)}/pay`;
  const body = { client_event_id: entry.clientEventId, payment: entry.payment };
  return settled(
    sendEntry<BookingAnswer>(entry, 'POST', path, body).then(({ booking }) => showBooking(booking)),
  );
};
