import Type, { type Static } from 'typebox';
import { IdOf, OneOf, Time } from '../fields.ts';

/** Asks for a code that takes exactly this amount for one bill. */
export const NewQrisCharge = Type.Object({
  order_id: IdOf('orders'),
  amount: Type.Integer({ minimum: 1, maximum: 1e12 }),
  /** The bills of others whom this guest pays for: once the money has come, they are one bill. */
  other_order_ids: Type.Optional(Type.Array(IdOf('orders'), { maxItems: 100 })),
});
export type NewQrisCharge = Static<typeof NewQrisCharge>;

export const QrisCharge = Type.Object({
  payment_id: IdOf('payments'),
  charge_id: Type.String({ names: null }),
  /** What the code says, for the till to draw. */
  qr_string: Type.String(),
  /** A picture of the same code. */
  qr_image_url: Type.Optional(Type.String()),
  expires_at: Type.Optional(Time),
  /** It only tries things out: whoever pays it pays nothing. */
  is_trial: Type.Optional(Type.Boolean()),
});
export type QrisCharge = Static<typeof QrisCharge>;

export const AggregatorStatus = OneOf(['pending', 'settled', 'failed', 'refunded', 'cancelled']);
export type AggregatorStatus = Static<typeof AggregatorStatus>;

export const QrisStatus = Type.Object({ aggregator_status: AggregatorStatus });
export type QrisStatus = Static<typeof QrisStatus>;

/** The code that a bill has already. "settled": the guest has paid it, and the bill can be closed with it. */
export const LiveQrisCharge = Type.Object({
  ...QrisCharge.properties,
  amount: Type.Integer(),
  status: AggregatorStatus,
});
export type LiveQrisCharge = Static<typeof LiveQrisCharge>;

/**
 * The payment gateway says that something has happened to a code, and names it as it names orders. What else it says isn't
 * read: the server asks what has become of it.
 */
export const QrisNotice = Type.Intersect([
  Type.Object({ order_id: Type.String({ maxLength: 100, names: null }) }),
  Type.Unknown(),
]);
export type QrisNotice = Static<typeof QrisNotice>;
