import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { ReceiptConfig } from '../../api/payment/receiptConfig';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { printTaxLabel } from '../../i18n/taxLabels';
import { translate } from '../../i18n/translate';
import { fmtNum } from '../../kit/format/money';
import type { ReceiptPromo, ReceiptTax } from '../../payment/receiptSnapshot';
import { rowLine } from '../escpos';

/** What each offer took off, by its name. */
export const promoRows = (
  { promotions = [] }: { promotions?: readonly ReceiptPromo[] },
  lang: AppLang,
): [label: string, amount: number][] =>
  promotions.map(({ names, amount }) => [pickLocalized(names, langToLocale(lang), 'Promo'), -amount]);

/** Below the total: taxes that it holds without a row above. One row where the business wants no more. */
export function taxWithin(
  { taxLines }: { taxLines: readonly ReceiptTax[] },
  { lang, brand }: { lang: AppLang; brand: ReceiptConfig },
): string {
  if (!brand.showTaxBreakdown) {
    const tax = taxLines.reduce((sum, { amount }) => sum + amount, 0);
    return tax ? rowLine(translate('slip.taxWithin', lang), fmtNum(tax)) : '';
  }
  return taxLines
    .filter(({ isWithin }) => isWithin)
    .map(({ label, amount }) => {
      const tax = printTaxLabel(label, lang);
      return rowLine(translate('promo.sums.taxWithinTpl', lang, { tax }), fmtNum(amount));
    })
    .join('');
}
