import { findActiveTab } from '../../api/bills/tabsCache';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { currentLang } from '../../i18n/translate';
import { cancelledTabLines } from '../../order/projectTabLines';
import { effectivePrintLangSync } from '../../printer/printLang';
import { canPrintHere } from '../../printer/printSupport';
import { hasPairedStation } from '../../printer/routing';
import { playingOnBill } from '../../rental/bill/playing';
import { billCheckLineIds } from './billCheckLineIds';
import { printBillCheck } from './printBillCheck';
import { billCheckState } from './useBillCheckState';

/** The order with only what guests are shown of it; who still plays reads what it would cost to stop now. */
export function billCheckCart(cart: Cart): Cart {
  const { order, baseline, orderId } = cart;
  const tab = orderId ? findActiveTab(orderId) : null;
  const cancelled = new Set(tab ? cancelledTabLines(tab, 'id-ID').map(({ id }) => id) : []);
  const covered = new Set(billCheckLineIds(order, baseline, orderId !== null, ({ id }) => cancelled.has(id)));
  const sent = covered.size < order.length ? order.filter(({ id }) => covered.has(id)) : order;
  const { lines: playing } = playingOnBill(orderId);
  const lines = playing.length > 0 ? [...playing, ...sent] : sent;
  return { ...cart, order: lines, baseline: lines.length };
}

/** Prints it at once, unless the guests have that very bill already or there is no printer. */
export function printNewBillCheck(bill: Cart): void {
  const state = billCheckState(
    bill.orderId ? findActiveTab(bill.orderId) : null,
    getTotals(bill).totalRounded,
  );
  const isNeeded = !state || state.isOutdated;
  if (isNeeded && canPrintHere() && hasPairedStation('bill_check', ''))
    void printBillCheck(bill, effectivePrintLangSync(currentLang() ?? 'ID'));
}
