import { useLayoutEffect } from 'react';
import { useCart } from '../cart/cartStore';
import { useAnyAppModalOpen } from '../kit/modal/appModalStack';
import { type Serving, serving } from '../session/servingGuest';
import { useShownSale } from './pay/lastSale';

/** Draws nothing: tells who would lock the till whether a guest stands before it. */
export function ServingGuest() {
  const isOpen = useAnyAppModalOpen();
  const hasLines = useCart(({ order }) => order.length > 0);
  const isPaid = useShownSale() !== null;
  const now: Serving = isPaid ? 'change' : isOpen || hasLines ? 'guest' : null;
  useLayoutEffect(() => serving.set(now), [now]);
  useLayoutEffect(() => () => serving.set(null), []);
  return null;
}
