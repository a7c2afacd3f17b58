/*
 * Picks the offer's name for the given locale, with "Promo" as the fallback it passes along. The
 * formatted count of units enters the text only when `free` is set.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { formatQtyID } from '@meradin/domain/money/formatQtyID';
import type { LinePromo } from '@meradin/wire/payment/receipts';
import type { Translate } from '../i18n/translate';

/** What stands below a line that an offer is about. */
export function linePromoText(
  { name_localized, units, free }: LinePromo,
  t: Translate,
  locale: string,
): string {
  const name = pickLocalized(name_localized, locale, 'Promo');
  return free ? t('promo.line.freeTpl', { n: formatQtyID(units), name }) : name;
}
