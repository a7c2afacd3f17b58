import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './handBack.first.id';

export const texts: SameKeys<typeof id> = {
  'meja.pin.titleTpl': 'Back from table {code}',
  'meja.pin.summary': '{rounds} orders, {dishes} dishes from the guests',
  'meja.pin.unsent': '{dishes} dishes have not reached the kitchen',
  'meja.pin.summaryNone': 'The guests have ordered nothing yet',
  'meja.pin.keptTpl': '{dishes} dishes of the guests are not on the bill. Please enter them again: {list}',
  'meja.pin.keptGoneItem': 'a dish that was deleted',
  'phone.meja.heldNotifs': '{n} notifications came while guests ordered',
  'phone.meja.heldView': 'View',
  'phone.meja.heldDismiss': 'Dismiss',
};
