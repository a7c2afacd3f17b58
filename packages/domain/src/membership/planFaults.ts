/**
 * Checks the numbers of a membership plan and answers the names of the fields that are out of
 * range, each with `member.` in front. Every check is worked out before the filter runs, so one
 * call reports all faults together and an empty list means none was found. Fields that are null or
 * undefined pass the range checks, and some checks depend on another field, such as the billing
 * kind or the class access.
 */
interface PlanNumbers {
  billing?: string | undefined;
  duration_value: number;
  day_pass?: boolean | undefined;
  renew_grace_days?: number | null | undefined;
  visits_per_cycle?: number | null | undefined;
  freeze_allowed?: boolean | undefined;
  freeze_min_days?: number | null | undefined;
  freeze_max_days?: number | null | undefined;
  class_access?: string | undefined;
  class_items?: readonly string[] | undefined;
  due_day?: number | null | undefined;
  first_month_cutoff_day?: number | null | undefined;
  spp_months?: number | null | undefined;
  late_after_days?: number | null | undefined;
  late_fee_minor?: number | null | undefined;
  late_fee_cap_minor?: number | null | undefined;
  makeup_days?: number | null | undefined;
}

/**
 * A missing value passes, so a field that must be filled needs a check of its own. Fractions and
 * NaN fail through Number.isInteger, and both bounds are allowed.
 */
const between = (value: number | null | undefined, min: number, max: number): boolean =>
  value === null || value === undefined || (Number.isInteger(value) && min <= value && value <= max);

/** The fields of a plan that make no sense, by the names under which the item editor marks them. */
export function memberPlanFaults(plan: PlanNumbers): string[] {
  const { freeze_min_days, freeze_max_days } = plan;
  const isCourse = plan.billing === 'monthly_due';
  // The longest freeze is measured against the shortest: with a minimum of 30, a maximum of 14
  // marks freeze_max_days, though 14 alone would pass.
  const checks: [field: string, isRight: boolean][] = [
    ['duration_value', isCourse || plan.day_pass === true || between(plan.duration_value, 1, 3660)],
    ['renew_grace_days', between(plan.renew_grace_days, 0, 365)],
    // An emptied field means no limit, but a typed 0 would let nobody in.
    ['visits_per_cycle', between(plan.visits_per_cycle, 1, 1000)],
    ['freeze_min_days', between(freeze_min_days, 1, 365)],
    ['freeze_max_days', between(freeze_max_days, freeze_min_days ?? 1, 365)],
    ['class_items', plan.class_access !== 'listed' || (plan.class_items?.length ?? 0) > 0],
    ['due_day', between(plan.due_day, 1, 31)],
    ['first_month_cutoff_day', between(plan.first_month_cutoff_day, 1, 31)],
    ['spp_months', between(plan.spp_months, 1, 24)],
    ['late_after_days', between(plan.late_after_days, 0, 60)],
    ['late_fee_minor', between(plan.late_fee_minor, 0, 1e12)],
    ['late_fee_cap_minor', between(plan.late_fee_cap_minor, 0, 1e12)],
    ['makeup_days', between(plan.makeup_days, 0, 90)],
  ];
  return checks.filter(([, isRight]) => !isRight).map(([field]) => `member.${field}`);
}
