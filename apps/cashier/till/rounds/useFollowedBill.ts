import { useEffect, useEffectEvent } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { whatBecameOf } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { billCustomerNotice } from '../../bills/billCustomerNotice';
import { billEndText } from '../../bills/billEndText';
import { followBill } from '../../bills/followBill';
import { type CartCustomer, draftsOf, leaveBill } from '../../cart/cart';
import { changeCart, getCart, swapCart, useCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { amountInHand, idsOf, keepMoneyInHand } from '../../submit/moneyInHand';
import { useOpenSheet } from '../sheets';
import { MONEY_BACK } from './moneyBack';

/** Keeps the cart with its open bill: other tills add to it, change it and close it. */
export function useFollowedBill(): void {
  const t = useT();
  const toast = useToast();
  const locale = useLocale();
  const bills = useActiveTabs(useTillPairing()?.outletId);
  const orderId = useCart((cart) => cart.orderId);
  // Its bill is gone as soon as it is paid, while the guest still gets the change.
  const sheet = useOpenSheet()?.kind;
  const isPaying = sheet === 'pay';
  // Another till may have been paid for the last part but this one.
  const isShared = sheet === 'split';
  const bill = orderId ? bills?.find(({ id }) => id === resolveOrderId(orderId)) : undefined;

  /** Who pays later owes it: nobody may become another one unnoticed while the payment is entered. */
  const tellCustomer = useEffectEvent((before: CartCustomer | null, now: CartCustomer | null) => {
    if (isPaying && before?.id !== now?.id)
      toast.show(billCustomerNotice(t, now), { tone: 'warn', kind: 'mustAct' });
  });
  useEffect(() => {
    const before = getCart();
    if (!bill || before.orderId !== orderId) return;
    changeCart((cart) => followBill(cart, bill, locale));
    tellCustomer(before.customer, getCart().customer);
  }, [bill, orderId, locale]);

  useEffect(() => {
    if (!orderId || !bills || bill || isPaying) return;
    const leaveIfClosed = async () => {
      const present = await whatBecameOf(orderId);
      const cart = getCart();
      if (cart.orderId !== orderId) return;
      if (present && typeof present === 'object') {
        if (present.id === resolveOrderId(orderId)) return;
        changeCart((now) => followBill(now, present, locale));
        toast.show(billEndText(t, present), { tone: 'warn', kind: 'mustAct' });
        return;
      }
      const hasDrafts = draftsOf(cart).length > 0;
      // It has ended there, and a part of it was taken here.
      const taken = amountInHand(cart);
      keepMoneyInHand(idsOf(cart));
      if (hasDrafts) changeCart(leaveBill);
      // The next guest sits elsewhere.
      else swapCart(nextGuest(cart));
      const isAllPaid = isShared && present === 'paid' && !hasDrafts;
      const what = isAllPaid ? t('toast.allGuestsPaid') : billEndText(t, present, hasDrafts);
      if (taken > 0) toast.show(t('toast.partTakenTpl', { what, amount: fmtIDR(taken) }), MONEY_BACK);
      else if (isAllPaid) toast.show(what, { tone: 'success', ms: 7000, wrap: true });
      else toast.show(what, { tone: 'warn', wrap: true, kind: 'mustAct' });
    };
    // Without an answer nobody knows, and the next list tells.
    leaveIfClosed().catch(() => undefined);
  }, [bills, bill, orderId, isPaying, isShared, locale, t, toast]);
}
