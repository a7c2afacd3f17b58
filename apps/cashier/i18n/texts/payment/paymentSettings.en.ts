/*
 * English texts for the settings panel where an outlet arranges its ways to pay, renames them per
 * language, adds its own and can declare itself cashless. The hints under payMethods tell the QRIS
 * kinds apart: a new code per bill against a fixed sticker that the cashier has to check.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './paymentSettings.id';

/**
 * The last part of a hint key, such as qris_dynamic, is a method code and not wording, so it keeps
 * its spelling. The cashless description states the consequence of that switch: with no drawer
 * there is nothing to count when a shift opens or closes.
 */
export const texts: SameKeys<typeof id> = {
  'settings.payments.panel': 'Payments',
  'settings.payments.title': 'Ways to pay at the till',
  'settings.payments.savesItself': 'Every change is saved at once',
  'payMethods.hint.qris_dynamic':
    'For bills that are paid later, deposits and top-ups. Direct sales use the sticker',
  'payMethods.hint.qris': 'A sticker at the counter; the cashier checks that the money came',
  'payMethods.hint.qris_static': 'Another sticker, kept apart in reports',
  'payMethods.noCodes':
    'Dynamic QRIS, with a new code for each bill, needs a Midtrans account. Ask whoever set up the server to connect it.',
  'payMethods.row.editA11y': 'Set up {name}',
  'payMethods.order.up': 'Up',
  'payMethods.order.down': 'Down',
  'settings.payments.nameLabel': 'Name at the till',
  'settings.payments.nameInTpl': 'Name in {lang}',
  'settings.payments.otherLangs': 'Other languages',
  'settings.payments.custom.title': 'Your own ways to pay',
  'settings.payments.custom.desc': 'Such as the QRIS sticker of one bank',
  'settings.payments.custom.name': 'Name of the method',
  'settings.payments.custom.nameHint': 'Such as: QRIS Bank Nusa',
  'settings.payments.custom.add': 'Add',
  'settings.payments.custom.delete': 'Delete',
  'settings.payments.custom.deleteTpl': 'Delete {name}',
  'settings.payments.cashless': 'No cash',
  'settings.payments.cashlessDesc': 'There is no drawer: shifts open and close without counting',
};
