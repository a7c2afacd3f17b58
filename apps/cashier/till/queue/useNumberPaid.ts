import { type PaidElsewhere, pad2 } from '@meradin/domain/service/queue';
import { useEffect } from 'react';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import type { Cart } from '../../cart/cart';
import { getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useHasQueue } from '../../service/queue/queueMode';
import { useQueue } from '../../service/queue/useQueue';
import { amountInHand } from '../../submit/moneyInHand';
import { discardParked, loadParkedOrders } from '../../submit/parkedOrders';
import { isBeingPaid } from '../pay/isBeingPaid';
import { closeSheet, getOpenSheet } from '../sheets';

/** Another till has taken the money of whoever was called here, and their ticket still waits: nobody is to pay it again. */
export function useNumberPaid(): void {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const paid = useQueue(useHasQueue())?.paid_elsewhere;
  useEffect(() => {
    const own = paid?.filter(({ called_device_id }) => called_device_id === getPairedDeviceId()) ?? [];
    for (const entry of own) {
      if (!dropTicket(outletId, entry)) continue;
      const name = entry.customer_name || t('queue.numberTpl', { no: pad2(entry.queue_no) });
      toast.show(t('booking.datang.paidElsewhere', { name }), { tone: 'warn', wrap: true, kind: 'mustAct' });
    }
  }, [paid, outletId, t, toast]);
}

/**
 * Answers whether there was one. What has become a bill, was paid for in part, or has more on it than the other till knew
 * of, somebody has to decide about.
 */
function dropTicket(outletId: string, { id, paid_items }: PaidElsewhere): boolean {
  const cart = getCart();
  const isPaid = (ticket: Pick<Cart, 'queue' | 'order' | 'ownId'>) =>
    ticket.queue?.entryId === id && amountInHand(ticket) === 0 && hasOnly(ticket, paid_items);
  const isHere = isPaid(cart) && !cart.orderId && !isBeingPaid(cart);
  const parked = loadParkedOrders(outletId).filter((ticket) => isPaid(ticket) && !ticket.bill);
  for (const ticket of parked) discardParked(outletId, ticket.id);
  if (isHere) {
    if (getOpenSheet()?.kind === 'pay') closeSheet();
    swapCart(nextGuest());
  }
  return isHere || parked.length > 0;
}

const hasOnly = ({ order }: Pick<Cart, 'order'>, paid: PaidElsewhere['paid_items']): boolean => {
  const left = new Map<string | undefined, number>();
  for (const { item_id, quantity } of paid) left.set(item_id, (left.get(item_id) ?? 0) + quantity);
  for (const { itemId, qty } of order) left.set(itemId, (left.get(itemId) ?? 0) - qty);
  return [...left.values()].every((quantity) => quantity >= 0);
};
