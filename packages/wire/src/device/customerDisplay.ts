import Type, { type Static } from 'typebox';
import { Amount, IdOf, Money } from '../fields.ts';

const DisplayLine = Type.Object({
  name: Type.String({ maxLength: 300 }),
  /** As people write it. */
  qty: Type.String({ maxLength: 30 }),
  amount: Money,
});

const DisplayPromo = Type.Object({ name: Type.String({ maxLength: 300 }), amount: Money });

/** What the guest sees of the order while it is taken. */
export const DisplayCart = Type.Object({
  lines: Type.Array(DisplayLine, { maxItems: 500 }),
  subtotal: Money,
  /** Offers, each by its name. */
  promotions: Type.Optional(Type.Array(DisplayPromo, { maxItems: 20 })),
  discount: Money,
  /** Only what comes on top of the prices. */
  tax: Money,
  total: Amount,
  service_charge: Type.Optional(Money),
  delivery_fee: Type.Optional(Money),
  tip: Type.Optional(Money),
  rounding: Type.Optional(Money),
  /** What the guest gave before. The total is what is left. */
  paid_ahead: Type.Optional(Amount),
  /** What is ordered ahead and only paid when it is fetched. */
  later: Type.Optional(Amount),
  member_name: Type.Optional(Type.String({ maxLength: 200 })),
});
export type DisplayCart = Static<typeof DisplayCart>;

/** The last guest has paid: what goes back to them. */
export const DisplayThanks = Type.Object({ change: Amount });
export type DisplayThanks = Static<typeof DisplayThanks>;

/** One of four: a cart, the bill that is being paid, thanks after it, or with `clear` neither cart nor bill. */
export const DisplayPush = Type.Object({
  outlet_id: IdOf('outlets'),
  /** The till that shows it: each has a place of its own. */
  device_id: Type.Optional(IdOf('devices')),
  ...Type.Partial(DisplayCart).properties,
  /** The till takes money for it right now: nobody else's order covers that. */
  is_paying: Type.Optional(Type.Boolean()),
  order_id: Type.Optional(IdOf('orders')),
  /** Grows with every message about a bill: a late one changes nothing. */
  seq: Type.Optional(Type.Integer({ minimum: 0 })),
  clear: Type.Optional(Type.Boolean()),
  thanks: Type.Optional(DisplayThanks),
});
export type DisplayPush = Static<typeof DisplayPush>;

export const DisplayScreen = Type.Object({
  business: Type.String(),
  cart: Type.Optional(DisplayCart),
  thanks: Type.Optional(DisplayThanks),
  /** Units whose time is up, while nobody is served. */
  over: Type.Optional(Type.Array(Type.String())),
  /** The code that the guest pays with now, as a picture. */
  code: Type.Optional(
    Type.Object({
      amount: Amount,
      svg: Type.String(),
      /** Whoever pays it pays nothing. */
      is_trial: Type.Optional(Type.Boolean()),
    }),
  ),
});
export type DisplayScreen = Static<typeof DisplayScreen>;
