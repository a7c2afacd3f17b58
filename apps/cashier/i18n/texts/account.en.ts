/*
 * Gives the English wording of the user and profile menus. The Indonesian table is imported as a
 * type only, so it checks the keys without being loaded along with this one.
 */
import type { SameKeys } from '../dictionaries';
import type { texts as id } from './account.id';

/**
 * Names in braces are filled in by name and must match the Indonesian ones.
 */
export const texts: SameKeys<typeof id> = {
  'userMenu.lockPos': 'Switch cashier',
  'userMenu.attendance': 'Attendance',
  'userMenu.till': 'Cash in the drawer',
  'userMenu.closeDrawer': 'Count the drawer',
  'userMenu.closeShift': 'Close shift',
  'userMenu.zHistory': 'Shift reports',
  'userMenu.showMenu': 'Show guests the menu',
  'userMenu.modeMeja': 'Table mode',
  'userMenu.language': 'Language',
  'userMenu.printer': 'Printer',
  'userMenu.help': 'Contact support',
  'userMenu.signOut': 'Sign out of the account',
  'userMenu.shiftSinceTpl': 'Shift since {time} · {h} h {m} min',
  'userMenu.shiftSinceMinTpl': 'Shift since {time} · {m} min',
  'userMenu.offlineDebug': 'Pretend to be offline',
  'profileMenu.group.shift': 'Shift',
  'profileMenu.group.device': 'This device',
  'profileMenu.group.debug': 'Development',
};
