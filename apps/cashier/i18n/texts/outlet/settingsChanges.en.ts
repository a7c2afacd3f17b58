/*
 * Describes changes to the business in English, one line for each kind of event in the audit
 * trail, plus two lines for staff who leave or come back.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './settingsChanges.id';

/**
 * The last part of an event key, such as taxes_changed, is the name of the event. It keeps its
 * underscores, as restyling it would break the lookup.
 */
export const texts: SameKeys<typeof indonesian> = {
  'txdetail.audit.event.taxes_changed': 'Taxes or charges changed',
  'txdetail.audit.event.payment_methods_changed': 'Ways to pay changed',
  'txdetail.audit.event.module_switched': 'Feature switched on or off',
  'txdetail.audit.event.business_renamed': 'Business or outlet renamed',
  'txdetail.audit.event.business_type_changed': 'Type of business changed',
  'txdetail.audit.event.limits_changed': 'Limits that need a manager’s PIN changed',
  'txdetail.audit.event.float_corrected': 'Opening float corrected',
  'txdetail.audit.event.hours_changed': 'End of the day or time zone changed',
  'txdetail.audit.event.rights_changed': 'Somebody’s rights or role changed',
  'reports.audit.leftTpl': '{name} no longer works here',
  'reports.audit.backTpl': '{name} works here again',
};
