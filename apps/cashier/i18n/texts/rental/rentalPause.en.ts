/*
 * English wording for pausing play and resuming it on chosen units.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalPause.id';

/**
 * The verb changes with the number too: “1 unit plays on”, “2 units play on”.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.do.pause.reason.keluar': 'Out for a moment',
  'rental.do.pause.reason.sholat': 'Prayer',
  'rental.resume.title': 'Play on',
  'rental.resume.sub': 'The clock runs again on the units ticked.',
  'rental.resume.toastTpl': '{n} {n:unit plays|units play} on',
};
