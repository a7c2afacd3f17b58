/*
 * Hands the cashier's device to the guests of one table, unless staff could not get it back or
 * there is no menu to show. The way back and the menu are checked together. Then the order view is
 * put together, and what the till's cart knows of this table goes into the run. Only beginRun
 * makes the device the guests' own, so every refusal before it leaves the till as it was and
 * answers false.
 */
import { currentStatus } from '../../api/online/onlineStatus';
import { flush } from '../../api/storage/fastStorage';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useBookLook } from '../../menuBook/openBook';
import { orderBoot } from '../../menuBook/orderBoot';
import { readTillBook } from '../../menuBook/readTillBook';
import { partyOf } from '../../submit/openTabBody';
import { readMejaPrefs } from '../../tables/mejaPrefs';
import { noWayBack } from '../cashierPinCheck';
import { takeGuestDraft } from '../guestDrafts';
import { beginRun, tableRun } from '../run';

/** Where the device is about to go. */
export interface Destination {
  outletId: string;
  table: { id: string; code: string };
  /** Of the guests there; null when they have none. */
  billId: string | null;
}

/**
 * Outside the hook, so all callers share it. It covers the wait before beginRun, when tableRun is
 * still empty and a second tap would start another run.
 */
let isStarting = false;

/** Gives the device to the guests. Answers whether they have it now. */
export function useHandOver(): (to: Destination) => Promise<boolean> {
  const t = useT();
  const toast = useToast();
  const look = useBookLook();
  return async ({ outletId, table, billId }) => {
    if (isStarting || tableRun.get()) return false;
    isStarting = true;
    const warn = (key: string) => toast.show(t(key), { tone: 'warn', wrap: true });
    try {
      const [trouble, data] = await Promise.all([noWayBack(), readTillBook({ withOrder: true })]);
      if (trouble || !data) {
        warn(trouble ?? 'menuBook.empty');
        return false;
      }
      const order = orderBoot({
        table,
        online: currentStatus() === 'online',
        prefs: readMejaPrefs(outletId),
        draft: takeGuestDraft(table.id),
      });
      const view = { ...look(), data, order };
      const cart = getCart();
      const { table: atTill, orderId, party, customer, customerName } = cart;
      // The cart counts only when it belongs to the same table; otherwise its order and party
      // would pass to strangers.
      const isServed = atTill?.id === table.id;
      // The cashier may just have sent what these guests had ordered.
      const ownBill = billId ?? (isServed ? orderId : null);
      // The cart has a party, yet partyOf makes nothing of it.
      const areOthers = isServed && party !== undefined && partyOf(cart) === null;
      const begunFor = isServed ? { party, customer, customerName } : undefined;
      const run = { outletId, table, billId: ownBill, begunFor, areOthers, since: Date.now() };
      beginRun({ ...run, rounds: [], view });
      await flush();
      return true;
    } catch (error) {
      console.warn('table mode: the menu could not be read', error);
      warn('menuBook.unread');
      return false;
    } finally {
      isStarting = false;
    }
  };
}
