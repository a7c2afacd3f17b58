import { useEffect } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { outletDayAt } from '../../api/outlet/outlets';
import type { Cart } from '../../cart/cart';
import { changeCart, getCart, useCart } from '../../cart/cartStore';
import { servedFor } from '../../cart/servedFor';
import { createStore } from '../../platform/createStore';
import { useMinute } from '../../session/gate/useMinute';
import { newDropOff } from './dropOff';

/** For whom an order was begun, and on which day: it outlives a lock, as the order does. */
const begun = createStore({ who: '', on: '', hadLines: false }, 'device');

function whoIsNamed({ customer, customerName, dropOff, leftDropOff }: Cart): string {
  const { name, phone, ref, item, notes } = dropOff ?? leftDropOff ?? newDropOff();
  return [customer?.id, customerName, name, phone, ref, item, notes].filter(Boolean).join('\n');
}

/** Whoever was named and left without a line doesn't come back the next day as somebody else's order. */
export function useCustomerOfToday(outletId: string): void {
  const who = useCart(whoIsNamed);
  const hasLines = useCart(({ order }) => order.length > 0);
  const day = outletDayAt(outletId, useMinute().getTime());
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each new day.
  useEffect(() => {
    const today = outletDayAt(outletId, clockNow());
    const before = begun.get();
    const isSame = before.who === who && !before.hadLines;
    begun.set({ who, on: isSame ? before.on : today, hadLines: hasLines });
    const { orderId, bookingId, queue } = getCart();
    if (!who || !isSame || before.on === today || orderId || bookingId || queue) return;
    changeCart((cart) => ({
      ...servedFor(cart, null),
      customerName: '',
      dropOff: cart.dropOff && newDropOff(),
      leftDropOff: null,
    }));
  }, [who, hasLines, day, outletId]);
}
