import Type, { type Static } from 'typebox';
import { BillLine } from '../bills/bills.ts';
import { EventId, Id, IdOf, Time } from '../fields.ts';

/** Dishes that guests ordered by themselves, in one go. */
export const GuestRound = Type.Object({
  id: Id,
  /** The bill that they stand on by now. */
  order_id: IdOf('orders'),
  order_number: Type.String(),
  /** "" for what is fetched; then its ticket says for whom. */
  table_code: Type.String(),
  customer_name: Type.Optional(Type.String()),
  /** The waiter who took it down with a code of their own. */
  waiter_label: Type.Optional(Type.String()),
  ordered_at: Time,
  dishes: Type.Integer(),
  /** For whom their table is kept soon: it may be them. */
  expected: Type.Optional(
    Type.Object({
      reservation_id: IdOf('reservations'),
      contact_name: Type.String(),
      table_id: IdOf('floor_tables'),
    }),
  ),
  /** For tills of earlier versions, which print its ticket then. */
  needs_ticket: Type.Boolean(),
});
export type GuestRound = Static<typeof GuestRound>;

export const GuestRoundQuery = Type.Object({ outlet_id: IdOf('outlets') });
export const GuestRoundList = Type.Object({ rounds: Type.Array(GuestRound) });
export type GuestRoundList = Static<typeof GuestRoundList>;

/** Who takes a ticket has to print it. The same event gets the same ones again, should the answer be lost. */
export const TakeTickets = Type.Object({ client_event_id: EventId, outlet_id: IdOf('outlets') });

const TicketLine = Type.Pick(BillLine, [
  'item_id',
  'item_variant_id',
  'quantity',
  'modifiers',
  'note',
  'kitchen_name',
  'kitchen_station',
]);
export const TakenTickets = Type.Object({
  tickets: Type.Array(Type.Object({ ...GuestRound.properties, lines: Type.Array(TicketLine) })),
});
export type TakenTickets = Static<typeof TakenTickets>;
