import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Translate } from '../../i18n/translate';
import { isPerKg } from '../../order/weighedWork';

type Work = Pick<CatalogItem, 'duration_minutes' | 'price_basis' | 'price_is_minimum' | 'variants'>;

/** "90–150 mnt": some sizes take longer. */
function minutesOf({ duration_minutes = 0, variants = [] }: Work, t: Translate): string {
  const sizes = variants
    .filter(({ archived_at }) => !archived_at)
    .map((size) => size.duration_minutes || duration_minutes);
  const all = sizes.length > 0 ? sizes : [duration_minutes];
  const [least, most] = [Math.min(...all), Math.max(...all)];
  if (most === 0) return '';
  return t('tiles.minutesTpl', { n: least === most || least === 0 ? most : `${least}–${most}` });
}

/** "30 mnt, mulai"; empty for whatever isn't work. */
export const serviceRowLine = (item: Work, t: Translate): string =>
  [
    minutesOf(item, t),
    isPerKg(item) && t('work.perKg').toLowerCase(),
    item.price_is_minimum && t('work.isMinimum').toLowerCase(),
  ]
    .filter(Boolean)
    .join(', ');
