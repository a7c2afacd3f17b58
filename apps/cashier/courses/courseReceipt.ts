import type { ReceiptRow } from '@meradin/domain/bill/receiptRows';
import { coveredMonths, dueDateOf, monthsAfter, nextUnpaidMonth } from '@meradin/domain/courses/courseBills';
import { courseTermsOf } from '@meradin/domain/courses/courseTermsOf';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { monthName } from '../kit/format/monthName';
import { receiptDay } from '../membership/sale/receiptRows';
import type { CartLine } from '../order/cartLine';

type Items = ReadonlyMap<string, CatalogItem>;
type Payer = { id: string; name: string };

function paidBy({ kursus, itemId = '', qty }: CartLine, items: Items): string[] {
  if (kursus?.line !== 'spp' || !kursus.billingMonth) return [];
  const { months = items.get(itemId)?.member?.spp_months || 1 } = kursus;
  return coveredMonths(kursus.billingMonth.slice(0, 7), months * qty);
}

/** Below the fee of a course: whose it is and for which months, and once for all of a bill who pays for them. */
export function courseRows(
  line: CartLine,
  { order, items, payer }: { order: readonly CartLine[]; items: Items; payer: Payer | null },
): ReceiptRow[] {
  const { participant, daysLate = 0 } = line.kursus ?? {};
  if (!participant) return [];
  const isLast = line === order.findLast(({ kursus }) => kursus?.line === 'spp');
  return [
    { name: participant.name, text: monthsText(paidBy(line, items)) || lateText(daysLate) },
    ...(isLast && payer && payer.id !== participant.id ? [{ name: `Wali: ${payer.name}` }] : []),
  ];
}

function monthsText(months: readonly string[]): string {
  const [first, last] = [months[0], months.at(-1)];
  const said = first === last ? [first] : [first, last];
  return said.flatMap((month) => (month ? monthName(month, 'id-ID', true) : [])).join('–');
}

const lateText = (days: number): string => (days > 0 ? `telat ${days} hari` : '');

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
  const paid = [...now, ...enrolment.payments.map(({ month }) => month)];
  const { first_month: firstMonth, stop_month: stopMonth, skipped_months: skipped } = enrolment;
  const next = nextUnpaidMonth({ firstMonth, stopMonth, skipped, paid }, monthsAfter(now.sort().at(-1)!, 1));
  const { dueDay } = courseTermsOf(items.get(enrolment.course_item_id), 0);
  return next === null ? undefined : `SPP berikutnya: ${receiptDay(dueDateOf(next, dueDay))}`;
}
