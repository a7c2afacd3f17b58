import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { readBill } from '../pay/dueBill';
import { openSheet } from '../sheets';
import { billCheckCart, printNewBillCheck } from './billCheckCart';

/** Gives the guests their bill: it is printed at once, and shown for other languages and for tills without a printer. */
export function useKasirBillCheck(): () => Promise<void> {
  const t = useT();
  const toast = useToast();
  const warn = (text: string) => toast.show(text, { tone: 'warn' });

  return async function kasirBillCheck() {
    // Another till may have added to it.
    if (!(await readBill())) return;
    const cart = getCart();
    const bill = billCheckCart(cart);
    if (bill.order.length === 0) {
      warn(t(cart.order.length > 0 ? 'toast.billCheckNothingSent' : 'toast.billCheckEmpty'));
      return;
    }
    const excluded = cart.order.filter((line) => !bill.order.includes(line)).length;
    if (excluded > 0) warn(t('toast.billCheckExcludedTpl', { count: excluded }));
    printNewBillCheck(bill);
    openSheet({ kind: 'billCheck', cart: bill });
  };
}
