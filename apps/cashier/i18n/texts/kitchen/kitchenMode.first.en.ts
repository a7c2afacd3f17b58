/*
 * Leads a device through pairing as a kitchen display in English: where to find the code, how to
 * enter it and why it was refused.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './kitchenMode.first.id';

/**
 * A wrong code and an expired one share 'not_found', since the remedy is the same. Unsent sales
 * must go out before the device changes its role.
 */
export const texts: SameKeys<typeof id> = {
  'kitchenMode.pair.title': 'Kitchen display',
  'kitchenMode.pair.lead': 'The code is at the till: Settings, Kitchen display.',
  'kitchenMode.pair.code': 'Code of 6 letters or digits',
  'kitchenMode.pair.submit': 'Connect',
  'kitchenMode.open': 'Use as kitchen display',
  'kitchenMode.refusal.kitchen_mode_outbox_pending':
    'This device still has sales to send. Connect it to the internet first.',
  'kitchenMode.refusal.not_found': 'The code is wrong or has run out. Ask for a new one.',
  'kitchenMode.refusal.rate_limited': 'Too many tries. Wait a moment.',
  'kitchenMode.refusal.network': 'The server doesn’t answer. Try again.',
  'kitchenMode.refusal.not_kds': 'This code is not for a kitchen display.',
  'kitchenMode.refusal.kds_disabled': 'This outlet uses no kitchen display.',
};
