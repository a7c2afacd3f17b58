import { pad2, type QueueEntry } from '@meradin/domain/service/queue';
import { useEffect } from 'react';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { isPaymentInProgress } from '../../api/write/paymentInProgress';
import { getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useHasQueue } from '../../service/queue/queueMode';
import { useQueue } from '../../service/queue/useQueue';
import { amountInHand } from '../../submit/moneyInHand';
import { discardParked, loadParkedOrders } from '../../submit/parkedOrders';
import { uncertainSale } from '../../submit/submitSale';
import { paidCart } from '../pay/paidCart';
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

/** Answers whether there was one. What has become a bill, or was paid for in part, somebody has to decide about. */
function dropTicket(outletId: string, { id }: QueueEntry): boolean {
  const cart = getCart();
  const isPaidHere = isPaymentInProgress() || paidCart.get() === cart.epoch || uncertainSale(cart);
  const isHere = cart.queue?.entryId === id && !cart.orderId && !isPaidHere && amountInHand(cart) === 0;
  const parked = loadParkedOrders(outletId).filter(
    (ticket) => ticket.queue?.entryId === id && !ticket.bill && amountInHand(ticket) === 0,
  );
  for (const ticket of parked) discardParked(outletId, ticket.id);
  if (isHere) {
    if (getOpenSheet()?.kind === 'pay') closeSheet();
    swapCart(nextGuest());
  }
  return isHere || parked.length > 0;
}
