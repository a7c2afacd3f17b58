/*
 * Makes the rows of the stock value card. The categories are taken in the order they come, so they
 * must arrive with the highest value first.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import type { InventoryValuation } from '@meradin/wire/reports/stockMoney';
import type { Translate } from '../../i18n/translate';

const SHOWN = 5;

/** The categories that are worth most, and all others as one. */
export function valueRows(
  { categories }: InventoryValuation,
  locale: string,
  t: Translate,
): { name: string; value: number }[] {
  const rows = categories.slice(0, SHOWN).map(({ name_localized, value_minor }) => ({
    name: name_localized ? pickLocalized(name_localized, locale, '') : t('dasbor.stock.uncategorized'),
    value: value_minor,
  }));
  // With exactly five there is no row for the others; a sixth alone already goes under that name.
  const others = categories.slice(SHOWN);
  if (others.length === 0) return rows;
  const value = others.reduce((sum, { value_minor }) => sum + value_minor, 0);
  return [...rows, { name: t('dasbor.stock.others'), value }];
}
