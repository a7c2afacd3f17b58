import { addAmounts } from '@meradin/domain/money/amounts';
import type { ReceiptTax } from '@meradin/wire/payment/receiptSums';
import type { AppLang } from '../i18n/lang';
import { printTaxLabel } from '../i18n/taxLabels';
import { translate } from '../i18n/translate';

type Row = [label: string, amount: number];

/**
 * The taxes of a bill: those that come on top of the prices stand above its total, those that the prices hold below it.
 * One row for each, or one for all where the business wants no more.
 */
export function taxRows(
  taxLines: readonly ReceiptTax[],
  { lang, showTaxBreakdown }: { lang: AppLang; showTaxBreakdown: boolean },
): { onTop: Row[]; within: Row[] } {
  const held = taxLines.filter(({ isWithin }) => isWithin);
  const added = taxLines.filter(({ isWithin }) => !isWithin);
  const sumOf = (lines: readonly ReceiptTax[], key: string): Row[] => {
    const sum = addAmounts(lines.map(({ amount }) => amount));
    return sum ? [[translate(key, lang), sum]] : [];
  };
  if (!showTaxBreakdown) return { onTop: sumOf(added, 'slip.tax'), within: sumOf(held, 'slip.taxWithin') };
  return {
    onTop: added.map(({ label, amount }) => [printTaxLabel(label, lang), amount]),
    within: held.map(({ label, amount }) => [
      translate('promo.sums.taxWithinTpl', lang, { tax: printTaxLabel(label, lang) }),
      amount,
    ]),
  };
}
