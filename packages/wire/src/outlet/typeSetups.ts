import Type, { type Static } from 'typebox';
import { Nullable, OneOf } from '../fields.ts';

const ByLocale = Type.Record(Type.String(), Type.String());

/** The words for the people who serve the customers. */
export const WorkerTerms = Type.Object({ noun: ByLocale, roles: Type.Array(ByLocale) });
export type WorkerTerms = Static<typeof WorkerTerms>;

/** What belongs to a kind of business, such as a barbershop. */
export const TypeSetup = Type.Object({
  /** The `business_type` of outlets of this kind. */
  slug: Type.String(),
  modules: Type.Array(Type.String()),
  recommended: Type.Array(Type.String()),
  /** "pbjt" where the regional tax on entertainment usually applies. */
  tax_hint: Nullable(OneOf(['pbjt'])),
  worker_terms: Type.Optional(WorkerTerms),
  /** Texts that replace the usual wording, by key and language. */
  copy: Type.Optional(Type.Record(Type.String(), ByLocale)),
  tips: Type.Boolean(),
  line_icon: Nullable(OneOf(['scissors', 'wrench'])),
  board_icon: Nullable(OneOf(['phone', 'wrench'])),
  receipt_role: Type.Boolean(),
  day_pass: Type.Optional(Type.Boolean()),
  kursus: Type.Optional(Type.Boolean()),
});
export type TypeSetup = Static<typeof TypeSetup>;

export const OpeningHours = Type.Union([
  Type.Object({ open: Type.String(), close: Type.String() }),
  Type.Object({ all_day: Type.Literal(true) }),
]);

export const TypeSetups = Type.Object({
  types: Type.Array(TypeSetup),
  /** The hours that are proposed to a new outlet, by slug. */
  opening_hours: Type.Record(Type.String(), OpeningHours),
  /** Whether guests usually pay before or after they get their order, by slug. */
  pay_modes: Type.Object({ types: Type.Record(Type.String(), OneOf(['pay_first', 'order_first'])) }),
  /** What a new outlet should set up first, by slug. */
  first_run: Type.Object({
    types: Type.Record(Type.String(), Type.Array(OneOf(['petugas', 'komisi', 'qris', 'pbjt', 'halal']))),
  }),
});
export type TypeSetups = Static<typeof TypeSetups>;
