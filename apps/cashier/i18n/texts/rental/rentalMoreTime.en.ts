/*
 * English wording for adding time, ending earlier, taking added time back, and stopping the clock
 * while the bill stays open.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './rentalMoreTime.id';

/**
 * Times here are either a clock time, as in addTpl, or an added length, as in takeBackTpl.
 */
export const texts: SameKeys<typeof indonesian> = {
  'rental.more.undoStopped': 'Play has ended, so there is nothing to undo',
  'rental.more.againTpl': 'Add another {name}',
  'rental.more.notSoldTpl': 'Not sold for {time}',
  'rental.more.addTpl': 'Add until {time}',
  'rental.more.cutTpl': 'End at {time}',
  'rental.more.takeBackTpl': 'Take back the added {time}',
  'rental.more.other': 'Other minutes',
  'rental.later.stop': 'Stop, pay later',
  'rental.later.unitTpl': '{code}: Stop, pay later',
  'rental.later.toastTpl': '{code} stopped at {time}, its bill is still open',
};
