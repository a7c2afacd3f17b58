import type { ExpiryRow } from '@meradin/wire/stock/inventory';
import type { Translate } from '../../i18n/translate';
import { nameOfSize, type StockRow } from '../stockRows';

/** From then on somebody should offer it cheaper. */
export const SOON_DAYS = 7;

export const batchName = (batch: ExpiryRow, row: StockRow | undefined): string =>
  nameOfSize(row, batch.item_variant_id, batch.item_name);

/** "Lewat 2 hari", "Hari ini", "5 hari lagi". */
export function expiryText(t: Translate, days: number): string {
  if (days < 0) return t('expiry.pastTpl', { n: -days });
  return days === 0 ? t('expiry.today') : t('expiry.leftTpl', { n: days });
}
