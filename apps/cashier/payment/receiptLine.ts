import { receiptRowText } from '@meradin/domain/bill/receiptRows';
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { formatWeighedQty } from '@meradin/domain/money/weighedRate';
import type { ApiReceiptLine } from '@meradin/wire/payment/receipts';
import type { Translate } from '../i18n/translate';
import { fmtNum } from '../kit/format/money';
import { playedText } from '../order/playedText';
import { prepaidText } from '../order/prepaidText';
import { linePromoText } from './linePromoText';

/** A line of a receipt in the language of whoever reads it, on paper as on a screen. */
export function lineTitle(line: ApiReceiptLine, locale: string): { quantity: string; name: string } {
  const name = pickLocalized(line.name_localized, locale, line.name);
  const size = pickLocalized(line.variant_name_localized, locale, '');
  return {
    quantity: formatWeighedQty(Number(line.quantity), line.weight_unit_label),
    name: [name, size].filter(Boolean).join(' '),
  };
}

/** Parts of a package are in its price. */
export function lineAmount({ line_total, line_discount_minor = 0, is_bundle_child }: ApiReceiptLine): string {
  return is_bundle_child && line_total === 0 ? '' : fmtNum(line_total - line_discount_minor);
}

/** Of one, where it isn't the amount itself. */
export const lineRate = (line: ApiReceiptLine): string[] =>
  line.unit_price !== undefined && Number(line.quantity) !== 1 && lineAmount(line)
    ? [`@ ${fmtNum(line.unit_price)}`]
    : [];

/** What stands below it, after its options and before its note. */
export function lineDetails(line: ApiReceiptLine, t: Translate, locale: string): string[] {
  const { rows = [], serial_nos = [], played, prepaid, people = [], promo = [] } = line;
  const { line_discount_minor: off = 0 } = line;
  return [
    ...rows.map(receiptRowText),
    ...serial_nos.map((serial) => t('retail.serialPick.snTpl', { serial })),
    ...(played ? [playedText(played, t, locale)] : []),
    ...(prepaid ? [prepaidText(prepaid, t, locale)] : []),
    ...(people.length > 0 ? [t('slip.servedByTpl', { names: people.join(' + ') })] : []),
    ...(off > 0 ? [`${t('totals.discount')} ${fmtNum(-off)}`] : []),
    ...promo.map((offer) => linePromoText(offer, t, locale)),
  ];
}
