import { rentalPricedOutsideHours } from '@meradin/domain/rental/clock/priceGaps';
import type { RentalConfig, RentalOutlet } from '@meradin/domain/rental/config';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { Note } from '../../kit/settings/Note';
import { fmtDays, hm } from '../tariff/tariffText';
import { kelasOf } from './configPrices';

/** Prices that nobody ever pays, since the outlet is closed then. */
export function OutsideHours(props: { config: RentalConfig; categoryId: string; outlet: RentalOutlet }) {
  const t = useT();
  const locale = useLocale();
  const { config, categoryId, outlet } = props;
  const mode = config.categories.find(({ id }) => id === categoryId)?.midnight_mode;
  const [base] = kelasOf(config, categoryId);
  const daysOf = new Map<string, number>();
  for (const { weekday, fromMin, toMin } of base
    ? rentalPricedOutsideHours(base.windows, outlet.hours ?? [], outlet.day_cutoff_min, mode)
    : []) {
    const time = `${hm(fromMin % 1440, locale)}–${hm(toMin % 1440, locale, true)}`;
    daysOf.set(time, (daysOf.get(time) ?? 0) | (1 << (weekday - 1)));
  }
  if (daysOf.size === 0) return null;
  const times = [...daysOf].map(([time, days]) => `${fmtDays(days, t)} ${time}`).join('; ');
  return <Note>{t('rental.tarif.outsideHours', { times })}</Note>;
}
