import Type, { type Static } from 'typebox';
import { BillLine } from '../bills/bills.ts';
import { Amount, IdOf, OrNone } from '../fields.ts';
import { MOST_BAGS } from './titipanBlock.ts';

/** The scale shows steps of 100 g. */
export const BagGrams = Type.Array(Type.Integer({ minimum: 100, maximum: 999_900, multipleOf: 100 }), {
  minItems: 1,
  maxItems: MOST_BAGS,
});

/** Something that is added to an order; the server knows what it costs. */
export const AddedWork = Type.Object({
  /** "" for something that no catalog has. */
  item_id: OrNone(IdOf('items')),
  open: Type.Optional(
    Type.Object({
      name: Type.String({ minLength: 1, maxLength: 120 }),
      revenue_class: BillLine.properties.open_revenue_class,
      tax_inclusive: Type.Boolean(),
    }),
  ),
  variant_id: Type.Optional(IdOf('item_variants')),
  /** Whole pieces, but for goods that are weighed or measured. */
  quantity: Type.Optional(Type.Number({ exclusiveMinimum: 0, maximum: 99_999 })),
  /** Of what costs by the kilogram: what each bag weighs. */
  bag_grams: Type.Optional(BagGrams),
  /** A price for this very work. */
  price_minor: Type.Optional(Amount),
});
export type AddedWork = Static<typeof AddedWork>;

/** Lines that cost something else now, each piece of them. */
export const Repriced = Type.Array(
  Type.Object({
    line_id: IdOf('order_items'),
    price_minor: Amount,
    /** Of what was measured anew. */
    note: Type.Optional(Type.String({ maxLength: 500 })),
  }),
  { maxItems: 1000 },
);

/** What a customer is asked to agree to. */
export const AskedWork = Type.Object({
  /** What comes along. */
  lines: Type.Array(AddedWork, { maxItems: 100 }),
  /**
   * The lines of the order that go then, and no others: it may have grown since. Tills that don't name any send all work
   * anew.
   */
  replaces: Type.Optional(Type.Array(IdOf('order_items'), { maxItems: 1000 })),
  /** What stays, for another price. */
  repriced: Type.Optional(Repriced),
});
export type AskedWork = Static<typeof AskedWork>;
