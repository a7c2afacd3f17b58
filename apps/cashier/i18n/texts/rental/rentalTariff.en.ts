import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalTariff.id';

export const texts: SameKeys<typeof indonesian> = {
  'rental.cfg.days.all': 'Every day',
  'rental.cfg.day.1': 'Mon',
  'rental.cfg.day.2': 'Tue',
  'rental.cfg.day.3': 'Wed',
  'rental.cfg.day.4': 'Thu',
  'rental.cfg.day.5': 'Fri',
  'rental.cfg.day.6': 'Sat',
  'rental.cfg.day.7': 'Sun',
  'rental.tarif.allDay': 'all day',
  'rental.tarif.holidays': 'Public holidays',
  'rental.tarif.closed': 'Closed',
  'rental.price.member': 'Members',
  'rental.pad.next': 'Next: {field}',
  'rental.outlet.hours.title': 'Opening hours',
  'rental.outlet.hours.sheetSub': 'Every open hour needs a price.',
  'rental.outlet.hours.same': 'Same every day',
  'rental.outlet.hours.allDay': '24 hours',
  'rental.outlet.hours.open': 'Opens',
  'rental.outlet.hours.close': 'Closes',
  'rental.cfg.holiday.apply': 'Apply',
};
