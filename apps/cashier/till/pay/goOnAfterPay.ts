import { closeSheet, getOpenSheet } from '../sheets';
import { paidCart } from './paidCart';

/** Ends the moment in which the sheet of a paid sale still takes all taps. False while nothing is paid yet. */
export function goOnAfterPay(): boolean {
  const sheet = getOpenSheet();
  if (sheet?.kind !== 'pay' || paidCart.get() !== sheet.bill.cart.epoch) return false;
  closeSheet();
  return true;
}
