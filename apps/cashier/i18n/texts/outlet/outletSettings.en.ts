/*
 * Labels in English the settings of a business and its outlets: names and address, opening hours,
 * tax details, the top of the receipt, the end of the day and the time zone.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './outletSettings.id';

/**
 * earlierTpl and laterTpl are built around another label, so {label} as “Opens” gives “Opens
 * earlier”. The day end and time zone carry warnings because both reach back into past reports: a
 * sale made at night can move to another day when the day ends at another hour.
 */
export const texts: SameKeys<typeof id> = {
  'outletSettings.panel': 'Business & outlet',
  'outletSettings.names': 'Names and address',
  'outletSettings.namesDesc': 'Printed at the top of receipts',
  'outletSettings.business': 'Name of the business',
  'outletSettings.everywhere': 'Applies to all outlets',
  'outletSettings.name': 'Name of the outlet',
  'outletSettings.phone': 'Phone number',
  'outletSettings.address': 'Address',
  'outletSettings.hours': 'Opening hours',
  'outletSettings.allDay': 'Open all day',
  'outletSettings.opens': 'Opens',
  'outletSettings.closes': 'Closes',
  'outletSettings.earlierTpl': '{label} earlier',
  'outletSettings.laterTpl': '{label} later',
  'outletSettings.official': 'For taxes',
  'outletSettings.officialDesc': 'Printed on reports and invoices, only the owner can change it',
  'outletSettings.legalName': 'Legal name',
  'outletSettings.legalHint': 'Such as: PT Serambi Rasa',
  'outletSettings.npwp': 'Tax number (NPWP)',
  'outletSettings.npwpHint': '15 or 16 digits',
  'outletSettings.head': 'Top of the receipt',
  'outletSettings.dayEnd': 'The day ends at',
  'outletSettings.language': 'Language of messages to customers',
  'outletSettings.languageDesc': 'Reminders and news by WhatsApp.',
  'outletSettings.zone': 'Time zone',
  'outletSettings.dayEndWarning':
    'Night sales of past days move with it, also in tax reports that were filed.',
  'outletSettings.zoneDesc': 'Reports of past days are worked out with it, too.',
};
