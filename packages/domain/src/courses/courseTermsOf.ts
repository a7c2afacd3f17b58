import type { CourseBilling, CourseTerms } from './courseBills.ts';

interface CourseItem {
  unit_price_minor: number;
  member?:
    | {
        spp_months?: number | null | undefined;
        due_day?: number | null | undefined;
        late_after_days?: number | null | undefined;
        late_fee_minor?: number | null | undefined;
        late_fee_per?: 'day' | 'month' | undefined;
        late_fee_cap_minor?: number | null | undefined;
      }
    | undefined;
}

/** What it cost until some day, and by which plan. Without one, by that of today. */
interface Earlier {
  until: string;
  price: number;
  plan?: CourseItem['member'];
}

/** How the item of a course is billed. One that is gone costs nothing. */
export const courseTermsOf = (
  item: CourseItem | undefined,
  reminderDays: number,
  earlier: readonly Earlier[] = [],
): CourseTerms => ({
  ...billingBy(item?.unit_price_minor ?? 0, item?.member),
  reminderDays,
  earlier: earlier.map(({ until, price, plan = item?.member }) => ({ until, ...billingBy(price, plan) })),
});

const billingBy = (price: number, plan: CourseItem['member']): CourseBilling => ({
  price,
  months: plan?.spp_months || 1,
  dueDay: plan?.due_day || 10,
  graceDays: plan?.late_after_days ?? 0,
  lateFee: plan?.late_fee_minor ?? 0,
  lateFeePer: plan?.late_fee_per ?? 'month',
  lateFeeCap: plan?.late_fee_cap_minor ?? 0,
});
