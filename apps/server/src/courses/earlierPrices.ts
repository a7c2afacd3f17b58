import type { CourseTerms } from '@meradin/domain/courses/courseBills';
import { courseTermsOf } from '@meradin/domain/courses/courseTermsOf';
import { heldThen } from '@meradin/domain/schedule/heldThen';
import type { CourseList } from '@meradin/wire/courses/courses';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { items } from '../catalog/itemRows.ts';
import { formerPrices } from '../catalog/priceThen.ts';
import { formerTermsOf, termsThen } from '../catalog/termsThen.ts';
import type { Db } from '../core/store/store.ts';
import { businessDate } from '../outlet/businessDate.ts';

type Earlier = Omit<NonNullable<CourseList['earlier_prices']>[number], 'course_item_id'>;

/** What the fee of a course was before it changed, by which plan, and until which day; the oldest first. */
export function earlierPrices(db: Db, item_id: string, outlet: Outlet): Earlier[] {
  const course = db.find(items, item_id);
  const prices = formerPrices(db, item_id);
  const plans = formerTermsOf(db, item_id);
  const ends = [...new Set([...prices, ...plans].map(({ until }) => until))].sort();
  return ends.map((until, at) => {
    const began = ends[at - 1] ?? '';
    const { spp_months, due_day, late_after_days, late_fee_minor, late_fee_per, late_fee_cap_minor } =
      (heldThen(plans, began) ?? course)?.member ?? {};
    return {
      until: businessDate(outlet, until),
      price: heldThen(prices, began)?.price ?? course?.unit_price_minor ?? 0,
      plan: { spp_months, due_day, late_after_days, late_fee_minor, late_fee_per, late_fee_cap_minor },
    };
  });
}

/** The same as it was at some moment, when a family was told what a payment covers. */
export function courseTermsOn(db: Db, item_id: string, outlet: Outlet, at: string): CourseTerms {
  const course = db.find(items, item_id);
  const then = course && { ...course, member: termsThen(db, course, at).member };
  const today = businessDate(outlet, at);
  return courseTermsOf(
    then,
    0,
    earlierPrices(db, item_id, outlet).filter(({ until }) => until <= today),
  );
}

/** How each month of a course is billed, whenever it fell due. */
export const courseTerms = (db: Db, item_id: string, outlet: Outlet, reminderDays = 0): CourseTerms =>
  courseTermsOf(db.find(items, item_id), reminderDays, earlierPrices(db, item_id, outlet));
