/*
 * Prints a bill check in the paper's language and queues it under a key made from the order id.
 * The language is loaded first, then the bill is built and rendered, and the report to the server
 * waits for the job to finish.
 */
import { reportBillCheckPrinted } from '../../api/bills/billCheckPrinted';
import type { Cart } from '../../cart/cart';
import { cartIdentity } from '../../cart/cartIdentity';
import { currentLang, ensureLangLoaded, translate } from '../../i18n/translate';
import type { PrintLang } from '../../printer/printLang';
import { enqueuePrint } from '../../printer/queue';
import { guardedReprint, type ReprintOutcome } from '../../printer/receiptReprintGuard';
import { renderBillCheck } from '../../printer/slips/renderBillCheck';
import { billCheckOf } from './billCheckOf';

export const billCheckKey = ({ orderId }: Pick<Cart, 'orderId'>): string => `bill-check:${orderId}`;

/** Tells the other tills once it is on paper. */
export const printBillCheck = (cart: Cart, lang: PrintLang): Promise<ReprintOutcome> =>
  guardedReprint(billCheckKey(cart), async () => {
    // A language that fails to load does not stop the print.
    await ensureLangLoaded(lang).catch(() => undefined);
    const bill = billCheckOf(cart, lang);
    // The job's label is for staff, so it uses the till's language and not that of the paper.
    const title = cartIdentity(cart, (key, params) => translate(key, currentLang() ?? 'ID', params));
    enqueuePrint({
      kind: 'bill_check',
      label: translate('print.job.billCheckTpl', currentLang() ?? 'ID', { title }),
      payload: renderBillCheck(bill),
      orderKey: billCheckKey(cart),
      // Reports the total that went on this paper, even if the order has changed since.
      onDone: () => void reportBillCheckPrinted(cart.orderId, bill.total),
    });
  });
