import Type, { type Static } from 'typebox';
import { IdOf, LooseId, OneOf, Time } from '../fields.ts';
import { BasketAnswer, GuestOrder } from './guestOrders.ts';

/** What a guest's phone sends who fetches the order later. Sums are the server's. */
export const SiteOrder = Type.Object({
  ...GuestOrder.properties,
  name: Type.String({ maxLength: 200 }),
  phone: Type.String({ maxLength: 40 }),
  /** Missing: as soon as it is ready. */
  wanted_at: Type.Optional(Time),
});

/** Of guests who want a table or a unit kept for them. Day and hour are those on the outlet's wall. */
export const SiteReservation = Type.Object({
  client_event_id: LooseId,
  name: Type.String({ maxLength: 200 }),
  phone: Type.String({ maxLength: 40 }),
  day: Type.String({ format: 'date' }),
  clock: Type.String({ pattern: '^\\d\\d:\\d\\d$' }),
  party_size: Type.Integer({ minimum: 1, maximum: 50 }),
  note: Type.Optional(Type.String({ maxLength: 500 })),
  /** Of what is rented by the hour. */
  unit: Type.Optional(
    Type.Object({ kelas_id: IdOf('rental_kelas'), minutes: Type.Integer({ minimum: 30, maximum: 1440 }) }),
  ),
  /** Of appointments: the service. */
  item_id: Type.Optional(IdOf('items')),
});
export type SiteReservation = Static<typeof SiteReservation>;

/** How an order stands, in the guest's language. */
export const SitePlaced = Type.Object({
  state: OneOf(['open', 'accepted', 'declined', 'expired']),
  title: Type.String(),
  about: Type.String(),
});
export type SitePlaced = Static<typeof SitePlaced>;

export const SiteOrderAnswer = Type.Union([SitePlaced, Type.Object({ trouble: Type.String() })]);
export type SiteOrderAnswer = Static<typeof SiteOrderAnswer>;

export const SitePlacedQuery = Type.Object({ client_event_id: LooseId });

/** When an order can be fetched, which the page can't know: it may have been open for hours. */
export const SiteTimes = Type.Array(Type.Object({ at: Type.String(), label: Type.String() }));
export type SiteTimes = Static<typeof SiteTimes>;

export const SiteBasketAnswer = Type.Union([
  Type.Object({ ...BasketAnswer.anyOf[0].properties, times: SiteTimes }),
  BasketAnswer.anyOf[1],
]);
export type SiteBasketAnswer = Static<typeof SiteBasketAnswer>;
