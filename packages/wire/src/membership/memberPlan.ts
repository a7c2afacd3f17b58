import Type, { type Static } from 'typebox';
import { IdOf, Money, Nullable, OneOf } from '../fields.ts';

const Count = Type.Optional(Nullable(Type.Integer()));

/**
 * What an item of the kind "member" sells: a time in which somebody may come, or with `monthly_due` the fee of a course.
 * Its numbers are checked one by one, so that a refusal names each wrong one.
 */
export const MemberPlan = Type.Object({
  billing: Type.Optional(OneOf(['prepaid', 'monthly_due'])),
  duration_unit: OneOf(['days', 'months']),
  duration_value: Type.Integer(),
  /** Good for the day on which it is bought: without dates, number and card. */
  day_pass: Type.Optional(Type.Boolean()),
  /** Where a renewal begins: after the end of what the member has, or on the day of the sale. */
  renew_from: Type.Optional(OneOf(['end', 'today'])),
  renew_grace_days: Count,
  /** Other plans that it renews as well. */
  renews_from: Type.Optional(Type.Array(IdOf('items'), { maxItems: 100 })),
  /** Missing or 0: as often as they like. */
  visits_per_cycle: Count,
  freeze_allowed: Type.Optional(Type.Boolean()),
  freeze_min_days: Count,
  freeze_max_days: Count,
  freeze_needs_pin: Type.Optional(Type.Boolean()),
  refund: Type.Optional(Type.String({ maxLength: 40 })),
  /** Which classes it opens. */
  class_access: Type.Optional(OneOf(['all', 'listed', 'none'])),
  class_items: Type.Optional(Type.Array(IdOf('items'), { maxItems: 200 })),

  // Of a course
  due_day: Count,
  /** Who joins later in the month pays from the next one. */
  first_month_cutoff_day: Count,
  /** Months that one payment covers. */
  spp_months: Count,
  late_after_days: Count,
  late_fee_minor: Type.Optional(Nullable(Money)),
  late_fee_per: Type.Optional(OneOf(['day', 'month'])),
  late_fee_cap_minor: Type.Optional(Nullable(Money)),
  /** Within so many days another lesson makes up for one that was missed. Missing or 0: none does. */
  makeup_days: Count,
});
export type MemberPlan = Static<typeof MemberPlan>;
