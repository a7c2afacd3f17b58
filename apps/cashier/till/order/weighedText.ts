import { formatIDR } from '@meradin/domain/money/formatIDR';
import type { Translate } from '../../i18n/translate';
import { kilograms } from '../../kit/format/kilograms';
import type { WeighedWork } from '../../order/serviceLine';

/** How the price of a wash came to be: its bags, the least weight, the price of a kilogram. */
export function weighedText(work: WeighedWork, t: Translate): string {
  const { bags = [], measuredGrams, chargedGrams } = work;
  const kg = kilograms(measuredGrams);
  const weight =
    bags.length > 1
      ? t('weighed.bagsTpl', { n: bags.length, parts: bags.map(kilograms).join(' + '), kg })
      : t('weighed.kgTpl', { kg });
  const least = chargedGrams > measuredGrams && t('weighed.leastTpl', { kg: kilograms(chargedGrams) });
  return [weight, least, `${formatIDR(work.pricePerKg)}/kg`].filter(Boolean).join(' · ');
}
