/*
 * Words in English the turn of a business into a service business: what will change, what must be
 * settled or sent first, the wait, and the three steps that follow.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './upgrade.id';

/**
 * Forms before the bar are for one, those after it for more: servicesTpl gives “1 dish becomes a
 * service” or “4 dishes become services”. In unsentTpl both noun and verb have such a choice, so
 * edit the two together.
 */
export const texts: SameKeys<typeof id> = {
  'upg.title': 'Turn into a service business',
  'upg.lead': 'Past sales stay as they are.',
  'upg.servicesTpl': '{count} {count:dish becomes a service|dishes become services}, at the same price.',
  'upg.archivedTpl': '{count} {count:set is|sets are} archived.',
  'upg.same': 'Customers pay the same as now until you answer the question about taxes.',
  'upg.addTpl': 'Add {count} sample {count:service|services}',
  'upg.addHint': 'Prices can be changed later.',
  'upg.owedTpl':
    '{count} {count:bill, reservation or prepaid time is|bills, reservations or prepaid hours are} still open. Settle them first.',
  'upg.unsentTpl':
    '{count} {count:entry|entries} on this device {count:isn’t|aren’t} sent yet. Connect, then check again.',
  'upg.again': 'Check again',
  'upg.submit': 'Turn into a service business',
  'upg.slow': 'This takes longer than usual. Please wait.',
  'upg.done': 'It is a service business now',
  'upg.addFailed': 'The sample services weren’t added. Add them under “Services”.',
  'upg.done.step1': 'Check the services',
  'upg.done.step1Sub': 'Set their prices and how long they take under “Services”.',
  'upg.done.step2': 'Add who serves',
  'upg.done.step2Sub': 'In the settings, so that they can be chosen on bills.',
  'upg.done.step3': 'Answer the tax question',
  'upg.done.step3Sub': 'Services are taxed differently from meals.',
};
