/*
 * Words in English the restoring of the usual ways to pay, the deletion of one's own, and two
 * refusals.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as indonesian } from './methodSettings.id';

/**
 * restoreBody is a promise: the switches and the order are reset, while names, member balances and
 * own ways to pay are kept. It has to change if the reset does.
 */
export const texts: SameKeys<typeof indonesian> = {
  'settings.payments.othersTpl': 'Other ways ({n})',
  'settings.payments.restore': 'Restore the usual',
  'settings.payments.restoreTitle': 'Restore the usual ways to pay?',
  'settings.payments.restoreBody':
    'What is on and its order go back to those of a new outlet. Names you gave, member balances and your own ways to pay stay.',
  'settings.payments.custom.moneyVia': 'The money arrives by',
  'settings.payments.custom.deleteBody': 'Tills can’t use it any more. Sales paid this way stay on record.',
  'error.code.paymentMethodsEmpty': 'At least one way to pay has to be on. Switch on another one first.',
  'error.code.customMethodNameTaken': 'There is already a way to pay with this name.',
};
