import { ServiceBooking } from '@meradin/wire/booking/bookings';
import { Reservation } from '@meradin/wire/booking/reservations';
import { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import Type from 'typebox';
import { type RowOf, table } from '../core/store/table.ts';

export const reservations = table('reservations', Type.Object({ ...Reservation.properties }), {
  indexes: [
    ['outlet_id', 'reserved_for'],
    ['outlet_id', 'status'],
  ],
  renamed: { arrived_session_id: 'rental_session_id' },
  steps: {
    'guests who came are seated': "UPDATE reservations SET status = 'seated' WHERE status = 'arrived'",
    'how many come': 'UPDATE reservations SET party_size = 1 WHERE party_size IS NULL',
  },
});
export type ReservationRow = RowOf<typeof reservations>;

export const waitlistEntries = table('waitlist_entries', WaitlistEntry, { indexes: [['outlet_id']] });

export const serviceBookings = table('service_bookings', ServiceBooking, {
  indexes: [['outlet_id', 'starts_at']],
});
