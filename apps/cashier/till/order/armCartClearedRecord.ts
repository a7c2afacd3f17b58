import { getPairing } from '../../api/device/pairing';
import { authorSeal } from '../../api/outbox/queue/authorSeal';
import { enqueue } from '../../api/outbox/queue/queue';
import { newWrite } from '../../api/write/newWrite';
import type { Cart } from '../../cart/cart';
import { getTotals } from '../../cart/useTotals';
import { getTillKind } from '../../order/tillKind';
import { allOf } from '../../platform/allOf';
import { lifecycle } from '../../platform/lifecycle';
import { subscribeStaffSession } from '../../session/staffSession';

/** As long as the clearing can be taken back. */
export const CART_CLEARED_RECORD_DELAY_MS = 6_000;

let settle: (() => void) | undefined;

/**
 * Tells the owner of a cart that was emptied without a sale, once that stands. Whoever locks the till or leaves it
 * before that ends the undo, not the note. Returns what an undo calls; false when it comes too late.
 */
function armCartClearedRecord(about: { lineCount: number; amountMinor: number }): () => boolean {
  settle?.();
  const pairing = getPairing();
  if (!pairing || about.lineCount < 1) return () => true;
  const entry = {
    kind: 'cartCleared' as const,
    ...newWrite(),
    // Whoever cleared it may be gone by the time it is queued.
    authorToken: authorSeal(),
    outletId: pairing.outletId,
    deviceId: pairing.deviceId,
    lineCount: about.lineCount,
    amountMinor: Math.max(0, Math.round(about.amountMinor)),
  };
  let isOpen = true;
  const end = () => {
    isOpen = false;
    settle = undefined;
    clearTimeout(timer);
    allOf(stops)();
  };
  const send = () => {
    end();
    enqueue(entry).catch((error) => console.warn('cart: nobody will hear that it was cleared', error));
  };
  const timer = setTimeout(send, CART_CLEARED_RECORD_DELAY_MS);
  const stops = [lifecycle.onBackground(send), subscribeStaffSession(send)];
  settle = send;
  return () => {
    const isInTime = isOpen;
    if (isInTime) end();
    return isInTime;
  };
}

/** In a café the kitchen knows what was ordered; in a shop only the cashier does. Answers as above. */
export const noteCleared = (cart: Cart): (() => boolean) =>
  getTillKind().hasRounds
    ? () => true
    : armCartClearedRecord({
        lineCount: cart.order.filter(({ parentLocalId }) => !parentLocalId).length,
        amountMinor: getTotals(cart).totalRounded,
      });
