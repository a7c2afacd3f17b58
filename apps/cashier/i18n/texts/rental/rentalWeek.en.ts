import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalWeek.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.grid.list': 'List',
  'rental.grid.week': 'Week',
  'rental.grid.title': 'Rates of the week',
  'rental.grid.sub': 'Choose a rate, then paint it over the days.',
  'rental.grid.paintHint': 'Paint over the hours that have this rate.',
  'rental.grid.holiday': 'Holiday',
  'rental.grid.gapCell': 'No price',
  'rental.grid.followsWeekday': 'As the weekday',
  'rental.odd.holidayTpl': 'Holidays cost {holiday} an hour, less than the weekend ({weekend}).',
  'rental.odd.memberTpl': '{tariff}: members pay more than others.',
  'rental.odd.packageTpl': '{name} costs {price}, more than its hours alone ({normal}).',
  'rental.gap.title': 'Open hours without a price',
  'rental.gap.sub': 'Let the rate before them go on, or mark them as closed.',
  'rental.gap.fillWith': 'Use {tarif}',
  'rental.tarif.outsideHours': 'There are also prices outside opening hours: {times}.',
  'rental.paint.undo': 'Undo',
};
