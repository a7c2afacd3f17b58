import Type, { type Static } from 'typebox';
import { IdOf, Nullable, Time } from '../fields.ts';

/** 75 %, which no region exceeds. */
export const HIBURAN_MAX_BP = 7_500;
const Rate = Type.Integer({ minimum: 0, maximum: 10_000 });

const fields = {
  include_goods: Type.Boolean(),
  ppn_on_hiburan_lines: Type.Boolean(),
  on_service_charge: Type.Boolean(),
  on_paket_sale: Type.Boolean(),
  /** What receipts call the tax. */
  receipt_label: Type.String({ maxLength: 40 }),
  /** The number under which the region knows the outlet. */
  npwpd: Nullable(Type.String({ maxLength: 30 })),
};

/** How an outlet taxes what entertains its guests, as its tills price by it. */
export const HiburanConfig = Type.Object({
  version: Type.Integer({ minimum: 1 }),
  /** Basis points by category. */
  rates: Type.Record(Type.String(), Rate),
  /** When the office of the region said that a rate is right. */
  confirmed_at: Type.Optional(Type.Record(Type.String(), Time)),
  ...fields,
});
export type HiburanConfig = Static<typeof HiburanConfig>;

export const HiburanRate = Type.Object({
  category_id: IdOf('rental_categories'),
  rate_bp: Type.Integer(),
  bapenda_confirmed_at: Nullable(Time),
});
export type HiburanRate = Static<typeof HiburanRate>;

export const HiburanTax = Type.Object({
  /** 0 while nobody has set anything. */
  version: Type.Integer(),
  ...fields,
  rates: Type.Array(HiburanRate),
});
export type HiburanTax = Static<typeof HiburanTax>;

export const HiburanTaxChange = Type.Object({
  /** The one that was on the screen: what somebody else has set since isn't overwritten. */
  expected_version: Type.Integer(),
  ...Type.Partial(Type.Object(fields)).properties,
  /** All of them: a category without one isn't taxed. */
  rates: Type.Optional(Type.Array(HiburanRate, { maxItems: 1_000 })),
  /** The owner says that nothing here is entertainment. */
  declined: Type.Optional(Type.Boolean()),
});
export type HiburanTaxChange = Static<typeof HiburanTaxChange>;
