import Type, { type Static } from 'typebox';
import { BookingStatus } from '../booking/bookings.ts';
import { IdOf } from '../fields.ts';

const Count = Type.Integer({ minimum: 0 });

export const BookingReport = Type.Object({
  /** How many appointments there are of each status. */
  visits: Type.Partial(Type.Record(BookingStatus, Count)),
  /** Who served how many, and how much of their hours that took. */
  people: Type.Array(
    Type.Object({
      staff_id: IdOf('service_staff'),
      name: Type.String(),
      visits: Count,
      available_min: Count,
      filled_min: Count,
    }),
  ),
});
export type BookingReport = Static<typeof BookingReport>;
export type BookingReportRow = BookingReport['people'][number];
