import { findActiveTab } from '../../api/bills/tabsCache';
import { getCart } from '../../cart/cartStore';
import { getTotals } from '../../cart/useTotals';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { cancelledTabLines } from '../../order/projectTabLines';
import { effectivePrintLangSync } from '../../printer/printLang';
import { canPrintHere } from '../../printer/printSupport';
import { hasPairedStation } from '../../printer/routing';
import { readDueBill } from '../pay/dueBill';
import { openSheet } from '../sheets';
import { billCheckLineIds } from './billCheckLineIds';
import { printBillCheck } from './printBillCheck';
import { billCheckState } from './useBillCheckState';

/** Gives the guests their bill: it is printed at once, and shown for other languages and for tills without a printer. */
export function useKasirBillCheck(): () => Promise<void> {
  const t = useT();
  const toast = useToast();
  const lang = useCurrentLang();
  const warn = (text: string) => toast.show(text, { tone: 'warn' });

  return async function kasirBillCheck() {
    // Another till may have added to it.
    const cart = getCart().orderId ? (await readDueBill())?.cart : getCart();
    if (!cart) return;
    const { order, baseline, orderId } = cart;
    const tab = orderId ? findActiveTab(orderId) : null;
    const cancelled = new Set(tab ? cancelledTabLines(tab, 'id-ID').map(({ id }) => id) : []);
    const covered = new Set(
      billCheckLineIds(order, baseline, orderId !== null, ({ id }) => cancelled.has(id)),
    );
    if (covered.size === 0) {
      warn(t(order.length > 0 ? 'toast.billCheckNothingSent' : 'toast.billCheckEmpty'));
      return;
    }
    const excluded = order.length - covered.size;
    if (excluded > 0) warn(t('toast.billCheckExcludedTpl', { count: excluded }));
    const sent = excluded > 0 ? order.filter(({ id }) => covered.has(id)) : order;
    const bill = { ...cart, order: sent, baseline: sent.length };

    const state = billCheckState(tab, getTotals(bill).totalRounded);
    const isNeeded = !state || state.isOutdated;
    if (isNeeded && canPrintHere() && hasPairedStation('bill_check', ''))
      void printBillCheck(bill, effectivePrintLangSync(lang));
    openSheet({ kind: 'billCheck', cart: bill });
  };
}
