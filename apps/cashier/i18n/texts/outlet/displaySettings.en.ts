/*
 * Provides the English wording for connecting a customer display to a till, and for what can go
 * wrong on the way.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './displaySettings.id';

/**
 * In code.body, {address} is where the other screen's browser goes and {time} is when the code
 * runs out. The connect failures are kept apart because the remedy differs: allow the tab, get
 * online, ask a manager or simply retry.
 */
export const texts: SameKeys<typeof id> = {
  'settings.display.panel': 'Customer display',
  'settings.display.title': 'Customer display',
  'settings.display.desc':
    'Customers see the order, total and QRIS code of the till beside it. Connect it from that till.',
  'settings.display.code.body':
    'Open {address} in that screen’s browser, then type this code. It is good until {time}.',
  'settings.display.showCode': 'Show a code',
  'settings.display.openHere': 'Open on this device',
  'settings.display.deviceTpl': 'Display {nth}',
  'settings.display.allTills':
    'Shows the orders of all tills. Disconnect it, then connect it again from the till beside it.',
  'settings.display.connect.blocked': 'The browser blocked the new tab. Allow it, then try again.',
  'settings.display.connect.offline': 'No internet. Try again once you are connected.',
  'settings.display.connect.noPermission': 'You may not connect displays. Ask a manager.',
  'settings.display.connect.failed': 'The code couldn’t be made. Try again.',
};
