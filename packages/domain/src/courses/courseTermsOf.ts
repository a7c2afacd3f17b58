import type { CourseTerms } from './courseBills.ts';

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

/** How the item of a course is billed. One that is gone costs nothing. */
export const courseTermsOf = (
  item: CourseItem | undefined,
  reminderDays: number,
  earlierPrices: NonNullable<CourseTerms['earlierPrices']> = [],
): CourseTerms => ({
  earlierPrices,
  price: item?.unit_price_minor ?? 0,
  months: item?.member?.spp_months || 1,
  dueDay: item?.member?.due_day || 10,
  graceDays: item?.member?.late_after_days ?? 0,
  lateFee: item?.member?.late_fee_minor ?? 0,
  lateFeePer: item?.member?.late_fee_per ?? 'month',
  lateFeeCap: item?.member?.late_fee_cap_minor ?? 0,
  reminderDays,
});
