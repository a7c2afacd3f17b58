import type { TaxContext } from '@meradin/domain/bill/cartTotals';
import type { TaxedLine } from '@meradin/domain/bill/taxContext';
import { pickName } from '@meradin/domain/catalog/localizedName';
import {
  billingOf,
  type CourseBill,
  type CoursePlace,
  courseBills,
  coveredMonths,
  monthOf,
  monthsAfter,
  nextUnpaidMonth,
  paidMonths,
} from '@meradin/domain/courses/courseBills';
import { courseTermsOf } from '@meradin/domain/courses/courseTermsOf';
import { feeCharge } from '@meradin/domain/courses/feeCharge';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment, CourseList } from '@meradin/wire/courses/courses';
import type { OutboxEntry } from '../api/outbox/queue/entry';
import type { CartLine } from '../order/cartLine';

/** A month of somebody's course that can be paid. */
export interface OpenBill extends CourseBill {
  enrolment: CourseEnrolment;
  course: CatalogItem;
  courseName: string;
}

/** Whoever pays, for all of their children. */
export interface Payer {
  id: string;
  name: string;
  phone: string;
  enrolments: readonly CourseEnrolment[];
  bills: readonly OpenBill[];
  /** What has fallen due, with its late fees. */
  owed: number;
  daysLate: number;
  /** Until when the next one is to be paid, once its month has begun or that is near, or if nothing was ever paid. */
  dueSoon: string | null;
}

export interface CourseFacts {
  items: ReadonlyMap<string, CatalogItem>;
  today: string;
  reminderDays: number;
  taxes: TaxContext<TaxedLine>;
  /** Months that sales on this device have paid, by enrolment. */
  pending: ReadonlyMap<string, readonly string[]>;
  locale: string;
  /** What courses cost before. */
  earlierPrices?: CourseList['earlier_prices'];
}

interface SentFee {
  item_id?: string;
  quantity?: number | string;
  kursus?: { line: string; enrolment_id?: string; billing_month?: string };
}

const earlierOf = ({ earlierPrices }: Pick<CourseFacts, 'earlierPrices'>, courseId: string) =>
  earlierPrices?.filter(({ course_item_id }) => course_item_id === courseId);

/** For how many months one fee of a course pays that falls due for some month. */
export const monthsOfFee = (
  courseId: string,
  month: string,
  facts: Pick<CourseFacts, 'items' | 'earlierPrices'>,
): number => billingOf(month, courseTermsOf(facts.items.get(courseId), 0, earlierOf(facts, courseId))).months;

export function pendingMonths(
  entries: readonly OutboxEntry[],
  facts: Pick<CourseFacts, 'items' | 'earlierPrices'>,
): Map<string, string[]> {
  const months = new Map<string, string[]>();
  for (const entry of entries) {
    if (entry.kind !== 'sale') continue;
    const { lines = [] } = entry.body as unknown as { lines?: SentFee[] };
    for (const { kursus, item_id = '', quantity = 1 } of lines) {
      if (kursus?.line !== 'spp' || !kursus.enrolment_id || !kursus.billing_month) continue;
      const from = kursus.billing_month.slice(0, 7);
      const paid = coveredMonths(from, monthsOfFee(item_id, from, facts) * Number(quantity));
      months.set(kursus.enrolment_id, [...(months.get(kursus.enrolment_id) ?? []), ...paid]);
    }
  }
  return months;
}

/** The months that an order pays already count as paid, like those of sales that wait to be sent. */
export function withOrdered(facts: CourseFacts, order: readonly CartLine[]): CourseFacts {
  const pending = new Map(facts.pending);
  for (const { kursus, itemId = '', qty } of order) {
    if (kursus?.line !== 'spp' || !kursus.enrolmentId || !kursus.billingMonth) continue;
    const { enrolmentId, billingMonth: from, months = monthsOfFee(itemId, from, facts) } = kursus;
    pending.set(enrolmentId, [...(pending.get(enrolmentId) ?? []), ...coveredMonths(from, months * qty)]);
  }
  return { ...facts, pending };
}

export const isOwed = ({ state }: Pick<CourseBill, 'state'>): boolean =>
  state === 'due' || state === 'overdue';

/** What the till will ask for, taxes included. */
export const billsTotal = (bills: readonly OpenBill[], { taxes }: Pick<CourseFacts, 'taxes'>): number =>
  feeCharge(
    bills.map(({ course, price, lateFee }) => ({ courseId: course.id, price, lateFee })),
    taxes,
  );

function placeOf(enrolment: CourseEnrolment, { pending }: Pick<CourseFacts, 'pending'>): CoursePlace {
  const { first_month: firstMonth, joined_on: joinedOn, payments } = enrolment;
  const { stop_month: stopMonth, skipped_months: skipped } = enrolment;
  const paid = [...paidMonths(payments), ...(pending.get(enrolment.id) ?? [])];
  return { firstMonth, joinedOn, stopMonth, skipped, paid };
}

/** What a fee pays that nobody has named a month for: what is open, or else the next month ahead. */
export function monthToPay(enrolment: CourseEnrolment, facts: CourseFacts): string | null {
  const [open] = openBills(enrolment, facts);
  return open?.month ?? nextUnpaidMonth(placeOf(enrolment, facts), monthOf(facts.today));
}

/** The next month that somebody of a family could pay ahead for, after those that are shown. */
export const monthAhead = (
  enrolments: readonly CourseEnrolment[],
  facts: CourseFacts,
  shown: string,
): string | null =>
  enrolments
    .flatMap((enrolment) => nextUnpaidMonth(placeOf(enrolment, facts), monthsAfter(shown, 1)) ?? [])
    .sort()[0] ?? null;

export type PaidMonth = CourseEnrolment['payments'][number] & { enrolment: CourseEnrolment };

/**
 * A payment for a month that was paid already, or that isn't asked for. The later one is the one too many; counted for
 * another month, it may leave a late fee that nobody owed.
 */
export function wrongPayment(
  enrolments: readonly CourseEnrolment[],
): { payment: PaidMonth; kind: 'twice' | 'off' | 'fee' } | null {
  for (const enrolment of enrolments) {
    const { payments, skipped_months: skipped, stop_month: stop } = enrolment;
    const open = payments.filter(({ is_settled }) => !is_settled);
    const twice = open.findLast((payment) => open.find(({ month }) => month === payment.month) !== payment);
    // Two tills may know of a pause or an end at different times.
    const off = open.find(({ month }) => skipped.includes(month) || (stop !== null && month >= stop));
    const fee = open.find(({ late_fee_over_minor }) => late_fee_over_minor);
    const payment = twice ?? off ?? fee;
    if (payment) return { payment: { ...payment, enrolment }, kind: twice ? 'twice' : off ? 'off' : 'fee' };
  }
  return null;
}

/** Up to `last`, where somebody pays further ahead than the next month. */
export function openBills(enrolment: CourseEnrolment, facts: CourseFacts, last?: string): OpenBill[] {
  const course = facts.items.get(enrolment.course_item_id);
  if (!course) return [];
  const courseName = pickName(course, facts.locale);
  const terms = courseTermsOf(course, facts.reminderDays, earlierOf(facts, course.id));
  return courseBills(placeOf(enrolment, facts), terms, facts.today, last).map((bill) => ({
    ...bill,
    enrolment,
    course,
    courseName,
  }));
}

/** What else a payment can count for: the months that are still to be paid. One for several months stays where it is. */
export function monthsToCountFor({ enrolment, month }: PaidMonth, facts: CourseFacts): string[] {
  if (monthsOfFee(enrolment.course_item_id, month, facts) > 1) return [];
  return openBills(enrolment, facts).flatMap((bill) => (bill.months > 1 ? [] : bill.month));
}

/** The longest late first, then by name. */
export function payersOf(enrolments: readonly CourseEnrolment[], facts: CourseFacts): Payer[] {
  const ids = new Set(enrolments.map(({ payer_customer_id }) => payer_customer_id));
  return [...ids]
    .map((id): Payer => {
      const own = enrolments.filter(({ payer_customer_id }) => payer_customer_id === id);
      const bills = own.flatMap((enrolment) => openBills(enrolment, facts));
      const owed = bills.filter(isOwed);
      const isNew = own.every(({ payments }) => payments.length === 0);
      const soon = bills.filter(
        ({ state, month }) =>
          isNew || state === 'upcoming' || state === 'due' || month <= monthOf(facts.today),
      );
      return {
        id,
        name: own[0]!.payer_name,
        phone: own[0]!.payer_phone,
        enrolments: own,
        bills,
        owed: billsTotal(owed, facts),
        daysLate: Math.max(0, ...owed.map(({ daysLate }) => daysLate)),
        dueSoon: soon.map(({ dueDate }) => dueDate).sort()[0] ?? null,
      };
    })
    .sort(
      (one, other) =>
        other.daysLate - one.daysLate || other.owed - one.owed || one.name.localeCompare(other.name),
    );
}
