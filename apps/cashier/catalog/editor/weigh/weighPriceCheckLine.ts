import { weighedPriceCheck } from '@meradin/domain/money/weighedRate';
import type { Translate } from '../../../i18n/translate';

/** The same price for an amount that people know, so that a slip of a thousand shows. */
export function weighPriceCheckLine(t: Translate, price: number, unit: string | undefined): string | null {
  const check = unit ? weighedPriceCheck(price, unit) : null;
  return check?.perKg
    ? t('weighKind.checkTpl', { rate: check.rate, perKg: check.perKg })
    : (check?.rate ?? null);
}
