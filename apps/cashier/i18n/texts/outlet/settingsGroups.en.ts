/*
 * Labels the groups of the settings in English and gives the panels a short line that says what is
 * inside. The group keys name the headings, while the sub keys describe single panels, so a reader
 * can pick a panel without opening it.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './settingsGroups.id';

/**
 * guest and guestRetail read the same in English but are separate keys, so a language can word
 * them apart; keep both. The line for the tills panel, settings.sub.tills, sits in the tills table
 * beside the other texts of that panel. A panel that gains or loses a setting may need its line
 * here reworded.
 */
export const texts: SameKeys<typeof id> = {
  'settings.group.store': 'Business',
  'settings.group.team': 'Staff & account',
  'settings.group.device': 'Devices',
  'settings.sub.outlet': 'Name, address, opening hours',
  'settings.sub.ordering': 'Dine-in, takeaway, pay first or later',
  'settings.sub.tables': 'Floor plan and the QR codes on tables',
  'settings.sub.guest': 'What customers may open on this device',
  'settings.sub.siteOrders': 'Orders from your web page',
  'settings.sub.rental': 'Add tables or rooms to rent, prices and packages of hours',
  'settings.sub.payments': 'Cash, QRIS, cards and more',
  'settings.sub.memberMoney': 'Balance, points and the limit for debts',
  'settings.sub.tax': 'Tax rates and rounding',
  'settings.sub.receipt': 'What is printed above and below the items',
  'settings.sub.discount': 'The most that cashiers may take off',
  'settings.sub.users': 'Staff, PINs and rights',
  'settings.sub.shift': 'Counting the drawer, closing by itself',
  'settings.sub.account': 'Your PIN, email and phone number',
  'settings.sub.printer': 'Receipts, tickets and the cash drawer',
  'settings.sub.kds': 'Orders on a screen instead of paper',
  'settings.sub.stations': 'Which dish is made where',
  'settings.sub.tiles': 'Photos, order and layout',
  'settings.sub.display': 'Customers see their order and its total',
  'settings.sub.hiburan': 'Rates by category and tax number',
  'settings.sub.guestRetail': 'What customers may open on this device',
};
