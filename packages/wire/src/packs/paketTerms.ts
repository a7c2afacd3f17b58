import Type, { type Static } from 'typebox';
import { Amount, IdOf, Nullable, OneOf, OrNone } from '../fields.ts';

export const PaketRules = Type.Object({
  use_scope: OneOf(['any_outlet', 'selling_outlet']),
  /** 0: as many as they like. */
  max_per_visit: Type.Optional(Nullable(Type.Integer({ minimum: 0, maximum: 100 }))),
  transfer: OneOf(['none', 'manager_pin']),
  refund: OneOf(['none', 'remaining', 'remaining_minus_fee']),
  refund_fee_bp: Type.Optional(Type.Integer({ minimum: 0, maximum: 10_000 })),
  /** Options that are taken with a session cost what they always cost. */
  addons_charged: Type.Optional(Type.Boolean()),
});
export type PaketRules = Static<typeof PaketRules>;

export const PaketContent = Type.Object({
  item_id: IdOf('items'),
  variant_id: Type.Optional(Nullable(OrNone(IdOf('item_variants')))),
  sessions: Type.Integer(),
  /** What one costs alone. The server fills it in. */
  normal_price_minor: Type.Optional(Amount),
});
export type PaketContent = Static<typeof PaketContent>;

/** What an item of the kind "paket" sells: sessions that are paid ahead. Its numbers are checked one by one. */
export const PaketTerms = Type.Object({
  contents: Type.Array(PaketContent, { maxItems: 50 }),
  /** Missing: they never end. */
  valid_months: Type.Optional(Nullable(Type.Integer())),
  rules: PaketRules,
});
export type PaketTerms = Static<typeof PaketTerms>;
