import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './outletSettings.id';

export const texts: SameKeys<typeof id> = {
  'outletSettings.panel': 'Business & outlet',
  'outletSettings.names': 'Names and address',
  'outletSettings.namesDesc': 'Printed at the top of receipts',
  'outletSettings.business': 'Name of the business',
  'outletSettings.name': 'Name of the outlet',
  'outletSettings.phone': 'Phone number',
  'outletSettings.address': 'Address',
  'outletSettings.hours': 'Opening hours',
  'outletSettings.allDay': 'Open all day',
  'outletSettings.opens': 'Opens',
  'outletSettings.closes': 'Closes',
  'outletSettings.earlierTpl': '{label} earlier',
  'outletSettings.laterTpl': '{label} later',
};
