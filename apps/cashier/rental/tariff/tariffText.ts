import type { RentalPriceWindow } from '@meradin/domain/rental/types';
import type { Translate } from '../../i18n/translate';
import { clockOfMinute } from '../../kit/format/clock';

const ALL_DAYS = 127;

/** Days of a mask: "Sen–Jum", "Sab, Min". */
export function fmtDays(mask: number, t: Translate): string {
  if ((mask & ALL_DAYS) === ALL_DAYS) return t('rental.cfg.days.all');
  const runs: number[][] = [];
  for (let day = 1; day <= 7; day++) {
    if ((mask & (1 << (day - 1))) === 0) continue;
    const last = runs.at(-1);
    if (last?.at(-1) === day - 1) last.push(day);
    else runs.push([day]);
  }
  if (runs.length === 0) return '—';
  const nameOf = (day: number) => t(`rental.cfg.day.${day}`);
  return runs
    .map((run) => (run.length < 3 ? run.map(nameOf).join(', ') : `${nameOf(run[0]!)}–${nameOf(run.at(-1)!)}`))
    .join(', ');
}

/** A minute of the day as the clock shows it; a range that ends at midnight ends at 24. */
export const hm = (minute: number, locale: string, isEnd = false): string =>
  clockOfMinute(isEnd && minute % 1440 === 0 ? 1440 : minute % 1440, locale);

export function hoursText(
  { start_min, end_min }: Pick<RentalPriceWindow, 'start_min' | 'end_min'>,
  t: Translate,
  locale: string,
): string {
  if (start_min === end_min) return t('rental.tarif.allDay');
  return `${hm(start_min, locale)}–${hm(end_min, locale, true)}`;
}

/** When a tariff holds: "Sen–Jum 17.00–02.00", with each stretch that it consists of. */
export function piecesText(windows: readonly RentalPriceWindow[], t: Translate, locale: string): string {
  return windows
    .map((window) => {
      const days = window.is_holiday ? t('rental.tarif.holidays') : fmtDays(window.days, t);
      return `${days} ${hoursText(window, t, locale)}`;
    })
    .join(' · ');
}
