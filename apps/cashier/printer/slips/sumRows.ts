import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { ReceiptPromo, ReceiptTax } from '@meradin/wire/payment/receiptSums';
import type { ReceiptConfig } from '../../api/payment/receiptConfig';
import { type AppLang, langToLocale } from '../../i18n/lang';
import { fmtNum } from '../../kit/format/money';
import { taxRows } from '../../payment/taxRows';
import { rowLine } from '../escpos';

/** What each offer took off, by its name. */
export const promoRows = (
  { promotions = [] }: { promotions?: readonly ReceiptPromo[] },
  lang: AppLang,
): [label: string, amount: number][] =>
  promotions.map(({ names, amount }) => [pickLocalized(names, langToLocale(lang), 'Promo'), -amount]);

/** Below the total: taxes that it holds without a row above. */
export const taxWithin = (
  { taxLines }: { taxLines: readonly ReceiptTax[] },
  { lang, brand }: { lang: AppLang; brand: ReceiptConfig },
): string =>
  taxRows(taxLines, { ...brand, lang })
    .within.map(([label, amount]) => rowLine(label, fmtNum(amount)))
    .join('');
