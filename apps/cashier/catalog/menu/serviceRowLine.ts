import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Translate } from '../../i18n/translate';
import { isPerKg } from '../../order/weighedWork';

type Work = Pick<CatalogItem, 'duration_minutes' | 'price_basis' | 'price_is_minimum'>;

/** "30 mnt, mulai"; empty for whatever isn't work. */
export const serviceRowLine = (item: Work, t: Translate): string =>
  [
    item.duration_minutes && t('tiles.minutesTpl', { n: item.duration_minutes }),
    isPerKg(item) && t('work.perKg').toLowerCase(),
    item.price_is_minimum && t('work.isMinimum').toLowerCase(),
  ]
    .filter(Boolean)
    .join(', ');
