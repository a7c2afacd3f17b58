import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { CourseEnrolment } from '@meradin/wire/courses/courses';
import { expect, test } from 'vitest';
import { setStrPref } from '../api/outlet/settingsPrefs';
import { emptyCart } from '../cart/cart';
import { chooseLang, ensureLangLoaded } from '../i18n/translate';
import { aCartLine } from '../order/cartLine.fixture';
import { feeLines, namedForPaper } from './feeLines';

test('parents read what it costs to be late in the language of their receipt, whatever the cashier reads', async () => {
  await ensureLangLoaded('EN');
  chooseLang('EN');
  setStrPref('receipt.printLang', 'ID');
  const course = { id: 'painting', name_localized: { 'id-ID': 'Melukis' }, kind: 'member' };
  const bill = { month: '2026-11', months: 1, dueDate: '2026-11-10', state: 'overdue', daysLate: 2 } as const;
  const { late } = feeLines(
    {
      ...bill,
      price: 400_000,
      lateFee: 25_000,
      course: course as unknown as CatalogItem,
      courseName: 'Melukis',
      enrolment: { id: 'one', participant_customer_id: 'alya', participant_name: 'Alya' } as CourseEnrolment,
    },
    emptyCart,
  );
  const line = aCartLine(late!);
  expect([line.name, namedForPaper(line).name]).toEqual(['Late fee, November', 'Denda November']);
});
