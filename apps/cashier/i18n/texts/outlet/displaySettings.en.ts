import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './displaySettings.id';

export const texts: SameKeys<typeof id> = {
  'settings.display.panel': 'Customer display',
  'settings.display.title': 'Customer display',
  'settings.display.desc': 'Guests see their order, the total and the QRIS code',
  'settings.display.code.body':
    'Open {address} in that screen’s browser, then type this code. It is good until {time}.',
};
