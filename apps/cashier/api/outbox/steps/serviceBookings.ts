/*
 * Sends writes about bookings and hands the booking from the server's answer to showBooking before
 * settled acknowledges the entry.
 */
import type { BookingAnswer, ServiceBooking } from '@meradin/wire/booking/bookings';
import { showBooking } from '../../booking/bookings';
import { sendEntry } from '../drainRequest';
import type { DrainSteps } from '../step';
import { settled } from './settled';

export const serviceBookingSteps: DrainSteps = {
  serviceBookingCreate: (entry) => settled(entry, sendEntry<ServiceBooking>(entry).then(showBooking)),
  serviceBookingStatus: (entry) => settled(entry, sendEntry<ServiceBooking>(entry).then(showBooking)),
  // Here the answer wraps the booking in a field, so it is unpacked first.
  serviceBookingPay: (entry) =>
    settled(
      entry,
      sendEntry<BookingAnswer>(entry).then(({ booking }) => showBooking(booking)),
    ),
};
