import { newLine, type Priced } from '../cart/newLine';
import { langToLocale } from '../i18n/lang';
import { currentLang, isLangLoaded, translate } from '../i18n/translate';
import { monthName } from '../kit/format/monthName';
import type { NewCartLine } from '../order/cartLine';
import { effectivePrintLangSync } from '../printer/printLang';
import type { OpenBill } from './payerBills';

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
  // Its payer reads it on paper, below the course.
  const chosen = effectivePrintLangSync(lang);
  const paper = isLangLoaded(chosen) ? chosen : lang;
  const late: NewCartLine = {
    name: translate('tagihan.feeTpl', paper, { month: monthName(month, langToLocale(paper)) }),
    qty: 1,
    price: lateFee,
    isOpenItem: true,
    cls: 'biaya_lain',
    openTaxable: false,
    openApplyPpn: false,
    openApplyPb1: false,
    kursus: { ...about, line: 'late_fee', daysLate },
  };
  return { fee, late: lateFee > 0 ? late : null };
}
