/*
 * English texts for the moment a device comes back from a table, summing up what the guests
 * ordered and what still needs attention.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handBack.first.id';

/**
 * {dishes} drives each plural in the kept message: 1 gives “1 dish of the guests is not on the
 * bill. Please enter it again”.
 */
export const texts: SameKeys<typeof id> = {
  'meja.pin.titleTpl': 'Back from table {code}',
  'meja.pin.summary': '{rounds} {rounds:order|orders}, {dishes} {dishes:dish|dishes} from the guests',
  'meja.pin.unsent': '{dishes} {dishes:dish has|dishes have} not reached the kitchen',
  'meja.pin.summaryNone': 'The guests have ordered nothing yet',
  'meja.pin.keptTpl':
    '{dishes} {dishes:dish|dishes} of the guests {dishes:is|are} not on the bill. Please enter {dishes:it|them} again: {list}',
  'meja.pin.keptGoneItem': 'a dish that was deleted',
  'phone.meja.heldNotifs': '{n} {n:notification|notifications} came while guests ordered',
  'phone.meja.heldView': 'View',
  'phone.meja.heldDismiss': 'Dismiss',
};
