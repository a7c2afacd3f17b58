import type { Cart } from './cart';

/**
 * What guests have paid of this bill and not had back. A deposit for a table or an appointment came before anybody had
 * heard a price.
 */
export const paidOfBill = ({ paidAhead }: Pick<Cart, 'paidAhead'>): { method: string; amount: number }[] =>
  (paidAhead?.payments ?? [])
    .filter(({ before_bill }) => !before_bill)
    .map(({ method, amount, refunded }) => ({ method, amount: amount - refunded }))
    .filter(({ amount }) => amount > 0);
