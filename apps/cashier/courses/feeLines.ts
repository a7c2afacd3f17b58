import { LATE_FEE } from '@meradin/domain/courses/feeCharge';
import { newLine, type Priced } from '../cart/newLine';
import { type AppLang, langToLocale } from '../i18n/lang';
import { currentLang, isLangLoaded, translate } from '../i18n/translate';
import { monthName } from '../kit/format/monthName';
import type { CartLine, NewCartLine } from '../order/cartLine';
import { effectivePrintLangSync } from '../printer/printLang';
import type { OpenBill } from './payerBills';

const lateFeeName = (month: string, lang: AppLang) =>
  translate('tagihan.feeTpl', lang, { month: monthName(month, langToLocale(lang)) });

/** What it costs to be late is called as its payer reads it on paper: the cashier may read another language. */
export function namedForPaper(line: CartLine): CartLine {
  const { kursus } = line;
  const paper = effectivePrintLangSync(currentLang() ?? 'ID');
  if (kursus?.line !== 'late_fee' || !kursus.billingMonth || !isLangLoaded(paper)) return line;
  return { ...line, name: lateFeeName(kursus.billingMonth, paper) };
}

/** What a month of a course is on a bill: its fee, and what it costs to be late. */
export function feeLines(
  { enrolment, course, month, months, price, lateFee, daysLate }: OpenBill,
  priced: Priced,
): { fee: NewCartLine; late: NewCartLine | null } {
  const lang = currentLang() ?? 'ID';
  const participant = { id: enrolment.participant_customer_id, name: enrolment.participant_name };
  const about = { enrolmentId: enrolment.id, billingMonth: month, participant };
  const fee: NewCartLine = {
    ...newLine(course, { qty: 1 }, priced, langToLocale(lang)),
    price,
    basePrice: price,
    kursus: { ...about, line: 'spp', months },
  };
  const late: NewCartLine = {
    name: lateFeeName(month, lang),
    qty: 1,
    price: lateFee,
    ...LATE_FEE,
    kursus: { ...about, line: 'late_fee', daysLate },
  };
  return { fee, late: lateFee > 0 ? late : null };
}
