import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './qrTables.id';

export const texts: SameKeys<typeof indonesian> = {
  'qrTables.none': 'With this code guests order from their own phones.',
  'qrTables.noneAsk': 'This table has no code yet. Ask a manager to make one.',
  'qrTables.create': 'Make a code',
  'qrTables.hint': 'Scan to see the menu and order',
  'qrTables.look': 'Open the page',
  'qrTables.share': 'Share',
  'qrTables.copy': 'Copy address',
  'qrTables.copied': 'Address copied',
  'qrTables.print': 'Print',
  'qrTables.printTpl': 'QR code {name}',
  'qrTables.all': 'QR codes',
  'qrTables.printAllTpl': 'Print all ({n})',
  'qrTables.allAbout': 'One slip for each table. Tables without a code get one.',
  'qrTables.replace': 'Replace',
  'qrTables.replaceSure': 'Old code stops. Replace?',
  'qrTables.off': 'Turn off',
  'qrTables.offSure': 'Tap again',
  'qrTables.failed': 'The code hasn’t changed. Check the connection and try again.',
  'qrTables.tabTables': 'Tables',
  'qrTables.tabWaiters': 'Waiters',
  'qrTables.waitersAbout':
    'Waiters scan their own code, choose the table and take the order down with their phone.',
  'qrTables.waiterName': 'Name of the waiter',
  'qrTables.active': 'Active',
};
