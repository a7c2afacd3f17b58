/*
 * Turns one order line into the texts and the amount that a cashier reads: name, quantity, price,
 * played time, serials. Each function works from the line alone, with language or translator
 * passed in, and keeps no state. Weighed goods take their own path, chosen by whether
 * `weighedQtyText` gives a text or null.
 */
import type { MoneyMinor } from '@meradin/domain/money/amounts';
import { formatIDR } from '@meradin/domain/money/formatIDR';
import { formatWeighedRate } from '@meradin/domain/money/weighedRate';
import type { RecentOrderLine } from '../../api/transactions/recentOrders';
import type { AppLang } from '../../i18n/lang';
import { pickModifierName, variantFromSnapshot } from '../../i18n/localizedNames';
import type { Translate } from '../../i18n/translate';
import { playedText } from '../../order/playedText';
import { txQtyText, weighedQtyText } from './quantityText';

export function lineNameWithSize(name: string, size: string | undefined, lang: AppLang): string {
  const label = variantFromSnapshot(size, lang);
  return label ? `${name} — ${label}` : name;
}

/**
 * An empty localized name also falls back to the recorded one, hence `||`. The search in
 * `itemText` matches this same text, so a change here changes what can be found.
 */
export const displayLineName = (line: RecentOrderLine, lang: AppLang): string =>
  lineNameWithSize(
    pickModifierName(line.name_localized, lang) || line.name,
    line.variant_name_localized,
    lang,
  );

export const lineQtyLabel = (line: RecentOrderLine): string =>
  weighedQtyText(line) ?? `${txQtyText(line.quantity)}×`;

/**
 * Measured or cut goods show their quantity alone, without a price. Other weighed goods get a rate
 * for their weight unit, and the rest a count times the unit price.
 */
export function lineQtyTimesUnit(line: RecentOrderLine): string {
  const weighed = weighedQtyText(line);
  if (weighed && (line.measured_grams || line.cut_parts)) return weighed;
  return weighed === null
    ? `${txQtyText(line.quantity)} × ${formatIDR(line.unit_price)}`
    : `${weighed} × ${formatWeighedRate(line.unit_price, line.weight_unit_label)}`;
}

/** Of time in a package, and of what was played past it: as the receipt tells the two lines apart. */
export const packageTimeText = (
  { played, billed_minutes }: Pick<RecentOrderLine, 'played' | 'billed_minutes'>,
  t: Translate,
  locale: string,
): string | undefined => (played && billed_minutes ? playedText(played, t, locale) : undefined);

/**
 * Null when there are no serials, so that a caller can leave out the row. Returned ones stay
 * listed, with a note in brackets.
 */
export function lineSerialsText(serials: RecentOrderLine['serials'], t: Translate): string | null {
  if (!serials?.length) return null;
  const goneBack = t('tx.detail.snRefunded');
  return serials
    .map(({ serial_no, refunded }) => {
      const text = t('retail.serialPick.snTpl', { serial: serial_no });
      return refunded ? `${text} (${goneBack})` : text;
    })
    .join(' · ');
}

/** With the tax where the price on the shelf includes it. */
export const txLineAmount = ({ tax_inclusive, line_gross = 0, line_total }: RecentOrderLine): MoneyMinor =>
  tax_inclusive && line_gross > 0 ? line_gross : line_total;
