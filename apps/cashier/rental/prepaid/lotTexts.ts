import type { RentalKuotaProduct } from '@meradin/domain/rental/config';
import type { PrepaidLot } from '@meradin/wire/rental/prepaidTime';
import type { Translate } from '../../i18n/translate';
import { fmtDays, hoursText } from '../tariff/tariffText';

/** "14/08/2026", in every language the way it is written here; "" for hours that don't expire. */
export const lastDayText = ({ last_day }: Pick<PrepaidLot, 'last_day'>): string =>
  (last_day ?? '').split('-').reverse().join('/');

/** When they can be played, such as "Sen–Jum 00.00–17.00"; "" for hours that always can. */
export function prepaidHoursText(
  {
    window_days: days = null,
    window_start_min: start_min = 0,
    window_end_min: end_min = 0,
  }: Pick<RentalKuotaProduct, 'window_days' | 'window_start_min' | 'window_end_min'>,
  t: Translate,
  locale: string,
): string {
  if (days === null) return '';
  return `${fmtDays(days, t)} ${hoursText({ start_min, end_min }, t, locale)}`;
}
