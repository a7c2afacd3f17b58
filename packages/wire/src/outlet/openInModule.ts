import Type, { type Static } from 'typebox';
import { Amount, OneOf } from '../fields.ts';

/** What a button can take away while customers count on it. */
export const Needed = OneOf(['module', 'unit', 'rental_package', 'booking_hours', 'points']);
export type Needed = Static<typeof Needed>;

export const NeededQuery = Type.Object({
  needed: Needed,
  /**
   * Which module, unit or package. Of hours for bookings: the weekday, and from when to when it would have some, such as
   * "3.540.1260"; equal minutes for a day that closes.
   */
  key: Type.String({ maxLength: 100 }),
});
export type NeededQuery = Static<typeof NeededQuery>;

/** Who has booked, left or paid something there. */
export const WhoCountsOnIt = Type.Object({
  count: Type.Integer(),
  /** Customers owe it when they come back. */
  unpaid_minor: Amount,
  /** Paid ahead by customers. */
  held_minor: Amount,
  /** Of some of them, where somebody may want to call them. */
  names: Type.Optional(Type.Array(Type.String())),
});
export type WhoCountsOnIt = Static<typeof WhoCountsOnIt>;
