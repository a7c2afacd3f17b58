/*
 * English sentences for refusals around payments: QRIS codes, receipts, and payment methods that
 * are switched off or wrongly filled in. Where the cashier can do something, the text says what,
 * such as trying again or choosing another method.
 */
import type { SameKeys } from '../../dictionaries';
import type { texts as id } from './refusals.id';

/**
 * The part after error.code is an identifier and stays untranslated. Typographic apostrophes, as
 * in doesn’t, do not end the single-quoted strings, so they need no escaping.
 */
export const texts: SameKeys<typeof id> = {
  'error.code.receiptTokenTaken': 'This receipt’s address is taken. Make the receipt again.',
  'error.code.gatewayUnreachable':
    'The QRIS service doesn’t answer. Try again, or take the payment another way.',
  'error.code.qrisNotSettled': 'The QRIS payment hasn’t arrived yet.',
  'error.code.qrisRefused': 'Midtrans refuses this code. Take the payment another way.',
  'error.code.qrisChargePending': 'A QRIS code is still waiting to be paid.',
  'error.code.aggregatorChargeExists': 'This bill already has a QRIS code waiting to be paid.',
  'error.code.noLiveCharge': 'No QRIS code is waiting to be paid.',
  'error.code.paymentAlreadySettled': 'This payment has arrived, so it can’t be cancelled.',
  'error.code.paymentNotFound': 'This payment can’t be found.',
  'error.code.midtransDisabled': 'Automatic QRIS isn’t switched on at this outlet.',
  'error.code.paymentMethodOff': 'This outlet doesn’t take that method. Choose another one.',
  'error.code.customMethodNameInvalid': 'Enter a name for the payment method.',
  'error.code.customMethodRailInvalid': 'Choose the kind of payment method.',
};
