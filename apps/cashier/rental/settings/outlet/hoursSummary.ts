/*
 * Puts opening hours into words: a single value where one text fits the whole week, otherwise a
 * general value plus a line for each day.
 */
import type { RentalOutlet } from '@meradin/domain/rental/config';
import type { Translate } from '../../../i18n/translate';
import { hm } from '../../tariff/tariffText';

/** When an outlet rents, in a few words, and day by day where the days differ. */
export function hoursSummary(
  { hours = [], hours_set_at }: Pick<RentalOutlet, 'hours' | 'hours_set_at'>,
  t: Translate,
  locale: string,
): { value: string; days?: string } {
  const [first] = hours;
  // No rows can mean two things: with hours_set_at somebody chose to be open all day, without it
  // the hours were never set.
  if (!first) return { value: t(`rental.outlet.hours.${hours_set_at ? 'allDay' : 'unset'}`) };
  const textOf = ({ open_min, close_min }: typeof first) =>
    `${hm(open_min, locale)}–${hm(close_min, locale, true)}`;
  // Compares the texts as they will be read, and asks for seven rows because a missing weekday
  // counts as closed.
  if (hours.length === 7 && hours.every((day) => !day.closed && textOf(day) === textOf(first))) {
    return { value: textOf(first) };
  }
  // Goes through the weekdays 1 to 7, whatever order the rows are in.
  const days = [1, 2, 3, 4, 5, 6, 7].map((weekday) => {
    const day = hours.find((each) => each.weekday === weekday);
    const text = day && !day.closed ? textOf(day) : t('rental.outlet.hours.closed');
    return `${t(`rental.cfg.day.${weekday}`)} ${text}`;
  });
  return { value: t('rental.outlet.hours.perDay'), days: days.join(' · ') };
}
