/*
 * Gathers the names of discount, service, tip, delivery and rounding and the tax rows, and lets
 * chargeRows combine them with the receipt's sums. From taxRows it passes on just the `onTop`
 * part.
 */
import { chargeRows } from '@meradin/wire/payment/receiptSums';
import { type AppLang, langToLocale } from '../i18n/lang';
import { type Translate, translate } from '../i18n/translate';
import type { ReceiptSnapshot } from './receiptSnapshot';
import { taxRows } from './taxRows';
import { tipName } from './tip/tipName';

/** What stands between subtotal and total, on paper and on the screen. */
export function receiptCharges(
  receipt: ReceiptSnapshot,
  about: { lang: AppLang; showTaxBreakdown: boolean },
): ReturnType<typeof chargeRows> {
  // Bound to `about.lang`, so the receipt can be in another language than the till.
  const t: Translate = (key, params) => translate(key, about.lang, params);
  return chargeRows(receipt, langToLocale(about.lang), {
    discount: t('totals.discount'),
    service: t('totals.service'),
    taxes: taxRows(receipt.taxLines, about).onTop,
    tip: tipName(receipt, t),
    delivery: t('totals.delivery'),
    rounding: t('totals.rounding'),
  });
}
