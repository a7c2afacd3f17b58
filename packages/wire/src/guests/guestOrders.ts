import Type, { type Static } from 'typebox';
import { IdOf, LooseId, OneOf } from '../fields.ts';

/** What a guest's phone says of a dish. Names and prices are the server's. */
export const GuestPick = Type.Object({
  item_id: IdOf('items'),
  size_id: IdOf('item_variants'),
  option_ids: Type.Array(IdOf('modifiers'), { maxItems: 40 }),
  /** The server knows how many of a dish are possible. */
  quantity: Type.Integer({ minimum: 1, maximum: 100_000 }),
  note: Type.Optional(Type.String({ maxLength: 200 })),
});
export type GuestPick = Static<typeof GuestPick>;

export const GuestBasket = Type.Object({
  lines: Type.Array(GuestPick, { minItems: 1, maxItems: 30 }),
  /** What the same phone ordered before. */
  after: Type.Optional(LooseId),
});

/** The id is made when the basket begins, and stays until the server has answered. */
export const GuestOrder = Type.Object({
  client_event_id: LooseId,
  /** The total that the guest agreed to, as the page showed it. */
  total: Type.Optional(Type.String({ maxLength: 40 })),
  ...GuestBasket.properties,
});

export const GuestLanguage = Type.Object({ lang: Type.Optional(OneOf(['id', 'en', 'zh'])) });
export type GuestLanguage = Static<typeof GuestLanguage>;

/** Why nothing was ordered, in the guest's language. */
const Trouble = Type.Object({ trouble: Type.String() });

const Sum = Type.Object({ label: Type.String(), amount: Type.String() });

/** Amounts are texts: the page never counts. */
export const BasketAnswer = Type.Union([
  Type.Object({
    lines: Type.Array(Type.Object({ name: Type.String(), about: Type.String(), amount: Type.String() })),
    charges: Type.Array(Sum),
    total: Type.String(),
    /** Where they sit by now. */
    place: Type.Optional(Type.String()),
  }),
  Trouble,
]);
export type BasketAnswer = Static<typeof BasketAnswer>;

export const GuestOrderAnswer = Type.Union([Type.Object({ order_number: Type.String() }), Trouble]);
export type GuestOrderAnswer = Static<typeof GuestOrderAnswer>;
