/*
 * Holds the amount that a family is told against the lines that end up in its order. Random fees
 * go down both ways, through billsTotal and through feeLines into the cart's totals, and must come
 * out equal. A second case checks that a late fee is renamed for the receipt when the cashier
 * works in another language.
 */
import { computeCartTotals } from '@meradin/domain/bill/cartTotals';
import { makeTaxContext } from '@meradin/domain/bill/taxContext';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { setStrPref } from '../api/outlet/settingsPrefs';
import { emptyCart } from '../cart/cart';
import { chooseLang, ensureLangLoaded } from '../i18n/translate';
import { aCartLine } from '../order/cartLine.fixture';
import { feeLines, namedForPaper } from './feeLines';
import { billsTotal, type OpenBill } from './payerBills';

const billOf = (price: number, lateFee: number, more: object = {}): OpenBill => ({
  ...({ month: '2026-11', months: 1, dueDate: '2026-11-10', state: 'overdue', daysLate: 2 } as const),
  price,
  lateFee,
  course: {
    id: 'painting',
    name_localized: { 'id-ID': 'Melukis' },
    kind: 'member',
    ...more,
  } as unknown as CatalogItem,
  courseName: 'Melukis',
  enrolment: { id: 'one', participant_customer_id: 'alya', participant_name: 'Alya' } as CourseEnrolment,
});

test('what a family is told to pay is what its order at the till comes to, however fees are taxed', () => {
  // Zero is included, so bills without a late fee occur as well; for those feeLines answers null
  // for the late line.
  const amount = fc.integer({ min: 0, max: 2_000_000 });
  const charged = fc.record({
    ppn_rate: fc.constantFrom('0', '11'),
    default_service_charge_pct: fc.constantFrom('0', '5'),
    rounding_strategy: fc.constantFrom('none' as const, 'nearest_100' as const),
  });
  fc.assert(
    fc.property(fc.array(fc.tuple(amount, amount)), charged, fc.boolean(), (fees, outlet, tax_inclusive) => {
      const bills = fees.map(([price, lateFee]) => billOf(price, lateFee, { tax_inclusive }));
      // All bills share the id painting, so this map keeps a single course. That holds only
      // because tax_inclusive is drawn once for the whole run and not for each bill.
      const taxes = makeTaxContext(new Map(bills.map(({ course }) => [course.id, course])), outlet);
      const order = bills.flatMap((bill) => {
        const { fee, late } = feeLines(bill, emptyCart);
        return [fee, ...(late ? [late] : [])].map((line, at) => ({ ...line, id: `${at}` }));
      });
      // The cart's rounded total is what counts, so rounding to the nearest 100 must be part of
      // what the family reads.
      expect(billsTotal(bills, { taxes })).toBe(computeCartTotals(order, taxes).totalRounded);
    }),
  );
});

test('parents read what it costs to be late in the language of their receipt, whatever the cashier reads', async () => {
  await ensureLangLoaded('EN');
  chooseLang('EN');
  setStrPref('receipt.printLang', 'ID');
  // The line is named in English as it is made. For paper the name is built again from the billing
  // month 2026-11, not translated from the English text.
  const { late } = feeLines(billOf(400_000, 25_000), emptyCart);
  const line = aCartLine(late!);
  expect([line.name, namedForPaper(line).name]).toEqual(['Late fee, November', 'Denda November']);
});
