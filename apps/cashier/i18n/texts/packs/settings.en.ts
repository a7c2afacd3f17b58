/*
 * Labels the settings for session packages and stamp cards in English. A key ending in desc
 * explains the setting whose key it extends.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './settings.id';

/**
 * stamps, rupiah and months are units, kept in lower case to stand beside a number. noCap and
 * neverLapse are the words for having no limit and no expiry. The description of the reward's name
 * promises “Free service” for an empty field, so it must agree with the name really used then.
 */
export const texts: SameKeys<typeof id> = {
  'paketSesi.set.panel': 'Session packages',
  'paketSesi.set.sub': 'Owners, reminders',
  'paketSesi.set.selling': 'Selling packages',
  'paketSesi.set.selling.desc': 'What each package holds is set in the menu.',
  'paketSesi.set.customer_required': 'Needs a customer',
  'paketSesi.set.customer_required.desc': 'Without a name nobody finds the sessions again.',
  'paketSesi.set.reminder_days_before': 'Remind before it expires',

  'stamp.set.panel': 'Stamp cards',
  'stamp.set.sub': 'How many stamps, the reward',
  'stamp.set.card': 'The card',
  'stamp.set.card.desc': 'Each visit with a service earns one stamp.',
  'stamp.set.stamps_required': 'Stamps to fill it',
  'stamp.set.name': 'Name of the reward',
  'stamp.set.name.desc': 'Empty means “Free service”.',
  'stamp.set.reward_cap_minor': 'Most that it is worth',
  'stamp.set.expiry_months': 'Stamps lapse after',
  'stamp.set.services': 'Services that earn a stamp',
  'stamp.set.services.all': 'All services',
  'stamp.set.stamps': 'stamps',
  'stamp.set.rupiah': 'rupiah',
  'stamp.set.months': 'months',
  'stamp.set.noCap': 'No limit',
  'stamp.set.neverLapse': 'Never',
};
