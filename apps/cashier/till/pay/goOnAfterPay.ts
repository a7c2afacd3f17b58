import { getCart } from '../../cart/cartStore';
import { createStore, useStore } from '../../platform/createStore';
import { closeSheet, getOpenSheet } from '../sheets';
import { paidCart } from './paidCart';

/** What the last customer still gets while the next one's goods are scanned. */
const change = createStore({ amount: 0, epoch: -1 });

/** Leaves the paid sale for the next customer, as the button there does. False while nothing is paid yet. */
export function goOnAfterPay(): boolean {
  const sheet = getOpenSheet();
  const paid = paidCart.get();
  if (sheet?.kind !== 'pay' || paid?.epoch !== sheet.bill.cart.epoch) return false;
  closeSheet();
  change.set({ amount: paid.change, epoch: getCart().epoch });
  return true;
}

/** 0 once it can be taken for given. */
export const useChangeToGive = (): number =>
  useStore(change, ({ amount, epoch }) => (epoch === getCart().epoch ? amount : 0));
