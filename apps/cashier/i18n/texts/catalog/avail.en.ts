/*
 * English texts for limiting when an item is sold, by hours of the week and by date periods.
 * Saving has separate messages for success, failure, and a change kept on the device until a
 * connection returns.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './avail.id';

/**
 * The hint states 07:00 and 23:00 as plain text, so it must be edited if the hours offered on the
 * grid change. A period's name is optional, which means {name} in deleteTpl needs something to
 * show for an unnamed one.
 */
export const texts: SameKeys<typeof id> = {
  'avail.tab': 'Hours & places',
  'avail.schedule.title': 'Only at certain hours',
  'avail.schedule.always': 'Sold all day now',
  'avail.schedule.hint': 'Tap a day or an hour for all of it. It isn’t sold before 07:00 or after 23:00.',
  'avail.schedule.save': 'Save the hours',
  'avail.schedule.none': 'Choose at least one hour',
  'avail.schedule.saved': 'The hours are saved',
  'avail.schedule.queued.toast': 'Kept on this device. It is sent once there is a connection.',
  'avail.failed': 'Not saved yet. Try again',
  'avail.periods.title': 'Only on certain dates',
  'avail.periods.subtitle': 'It isn’t sold outside these dates.',
  'avail.periods.empty': 'For something seasonal, such as a holiday set.',
  'avail.periods.addCta': 'Add dates',
  'avail.periods.label': 'Name (optional)',
  'avail.periods.labelPlaceholder': 'Lunar New Year',
  'avail.periods.saveTpl': 'Sell {range}',
  'avail.periods.saved': 'The dates are saved',
  'avail.periods.activeNow': 'On sale now',
  'avail.periods.upcoming': 'Not started yet',
  'avail.periods.past': 'Over',
  'avail.periods.waiting': 'Waiting for a connection',
  'avail.periods.deleteTpl': 'Delete {name}',
  'avail.periods.deleted.toast': 'The dates are deleted',
};
