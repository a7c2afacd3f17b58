import { coveredMonths, dueDateOf, monthsAfter, nextUnpaidMonth } from '@meradin/domain/courses/courseBills';
import { courseTermsOf } from '@meradin/domain/courses/courseTermsOf';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { receiptDay } from '../membership/sale/receiptRows';
import type { CartLine } from '../order/cartLine';
import { monthName } from './monthName';

type Items = ReadonlyMap<string, CatalogItem>;

const paidBy = ({ kursus, itemId = '', qty }: CartLine, items: Items): string[] =>
  kursus?.line === 'spp' && kursus.billingMonth
    ? coveredMonths(kursus.billingMonth.slice(0, 7), (items.get(itemId)?.member?.spp_months || 1) * qty)
    : [];

/** Below the fee of a course: whose it is, and for which months. */
export function courseRows(line: CartLine, items: Items): string[] {
  const { participant, daysLate = 0 } = line.kursus ?? {};
  if (!participant) return [];
  const { name } = participant;
  const months = paidBy(line, items);
  const [first, last] = [months[0], months.at(-1)];
  if (!first || !last) return [daysLate > 0 ? `${name} - telat ${daysLate} hari` : name];
  const said = [first, ...(last === first ? [] : [last])].map((month) => monthName(month, 'id-ID', true));
  return [`${name} - ${said.join('–')}`];
}

/** "SPP berikutnya: 10 Feb 2027", below the last month that a bill pays for somebody. */
export function nextFeeRow(
  line: CartLine,
  order: readonly CartLine[],
  { items, enrolments }: { items: Items; enrolments: readonly CourseEnrolment[] },
): string | undefined {
  const isTheirs = ({ kursus }: CartLine) =>
    kursus?.line === 'spp' && kursus.enrolmentId === line.kursus?.enrolmentId && kursus.billingMonth !== null;
  const enrolment = enrolments.find(({ id }) => id === line.kursus?.enrolmentId);
  if (!enrolment || order.findLast(isTheirs) !== line) return;
  const now = order.filter(isTheirs).flatMap((each) => paidBy(each, items));
  const paid = new Set([...now, ...enrolment.payments.map(({ month }) => month)]);
  const { first_month: firstMonth, stop_month: stopMonth, skipped_months: skipped } = enrolment;
  const next = nextUnpaidMonth(
    { firstMonth, stopMonth, skipped, paid: [...paid] },
    monthsAfter(now.sort().at(-1)!, 1),
  );
  const { dueDay } = courseTermsOf(items.get(enrolment.course_item_id), 0);
  return next === null ? undefined : `SPP berikutnya: ${receiptDay(dueDateOf(next, dueDay))}`;
}
