import { receiptRowText } from '@meradin/domain/bill/receiptRows';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { expect, test } from 'vitest';
import { aCartLine } from '../order/cartLine.fixture';
import type { CourseFee } from '../order/serviceLine';
import { courseRows, nextFeeRow } from './courseReceipt';

const course = (spp_months: number) =>
  ({ id: 'painting', member: { billing: 'monthly_due', due_day: 31, spp_months } }) as unknown as CatalogItem;
const participant = { id: 'alya', name: 'Alya' };
const fee = (more: Partial<CourseFee> = {}, qty = 1) =>
  aCartLine({
    itemId: 'painting',
    qty,
    kursus: { line: 'spp', enrolmentId: 'one', billingMonth: '2026-11', participant, ...more },
  });

test.each<[string, string, number, Partial<CourseFee>]>([
  ['Alya - November 2026', 'a month', 1, {}],
  ['Alya - November 2026–Januari 2027', 'a term', 3, {}],
  ['Alya - telat 2 hari', 'a late fee', 1, { line: 'late_fee', daysLate: 2 }],
])('a receipt says %s for %s', (said, _, months, more) => {
  const line = fee(more);
  const items = new Map([['painting', course(months)]]);
  expect(courseRows(line, { order: [line], items, payer: null }).map(receiptRowText)).toEqual([said]);
});

test('the next fee is due after what is paid and skipped', () => {
  const enrolment = { id: 'one', course_item_id: 'painting', first_month: '2026-09', stop_month: null };
  const known = { ...enrolment, skipped_months: ['2026-12'], payments: [{ month: '2027-01' }] };
  const line = fee();
  const note = (stop_month: string | null) =>
    nextFeeRow(line, [fee({ billingMonth: '2026-10' }), line], {
      items: new Map([['painting', course(1)]]),
      enrolments: [{ ...known, stop_month } as unknown as CourseEnrolment],
    });
  expect([note(null), note('2027-02')]).toEqual(['SPP berikutnya: 28 Feb 2027', undefined]);
});
