import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { LIVE_CART_PREFIX } from '../api/storage/keys';
import { setAside } from '../api/storage/unreadable';
import { writeRecords } from '../api/write/writeRecords';
import { type Cart, draftsOf, noBill } from '../cart/cart';
import { localIdOf } from './billLines';
import { forgetPaidLines, markPaidLines, withoutPaidLines } from './paidLines';
import { readStoredOrder } from './storedOrder';

/** What a restart brings back: the drafts, and the bill that they belong to. What is on the bill, the bill tells. */
export type LiveCart = Omit<Cart, 'baseline' | 'epoch' | 'sending'>;

interface LiveCartFile extends LiveCart {
  v: 1;
}

const keyOf = (outletId: string) => LIVE_CART_PREFIX + outletId;

export function loadLiveCart(outletId: string): LiveCart | null {
  const stored = readFile(outletId);
  if (!stored) return null;
  const gone = new Set(writeRecords().flatMap(({ lineIds }) => lineIds));
  const order = stored.order.filter((line) => !gone.has(localIdOf(line)));
  return order.length > 0 || stored.queue ? { ...stored, order } : null;
}

function readFile(outletId: string): LiveCart | null {
  const text = outletId ? getStringSync(keyOf(outletId)) : null;
  if (text === null) return null;
  try {
    const { v, ...cart }: LiveCartFile = JSON.parse(text);
    if (v !== 1 || !Array.isArray(cart.order)) return null;
    const { whole, lost } = readStoredOrder({ ...noBill, ...cart });
    if (lost > 0) {
      setAside([text], lost);
      write(outletId, whole);
    }
    return whole;
  } catch {
    return null;
  }
}

/** After every change of the cart. */
export function saveLiveCart(outletId: string, cart: Cart): void {
  const { baseline, epoch, sending, ...kept } = cart;
  write(outletId, { ...kept, order: draftsOf(cart) });
}

function write(outletId: string, cart: LiveCart): void {
  if (!outletId) return;
  const order = withoutPaidLines(keyOf(outletId), cart.order, localIdOf);
  // Somebody who was called and hasn't said what they want still sits there.
  if (order.length === 0 && !cart.queue) deleteSync(keyOf(outletId));
  else setStringSync(keyOf(outletId), JSON.stringify({ v: 1, ...cart, order } satisfies LiveCartFile));
}

/**
 * Takes paid lines out of the stored cart, at once: the one on the screen goes only when the cashier leaves it, and
 * the power may fail before. They are named by `localIdOf`.
 */
export function settleLiveCart(outletId: string, paidLineIds: readonly string[]): void {
  markPaidLines(keyOf(outletId), paidLineIds);
  const stored = readFile(outletId);
  if (!stored) return;
  const isPaid = stored.order.some((line) => paidLineIds.includes(localIdOf(line)));
  write(outletId, isPaid ? { ...stored, queue: null } : stored);
}

export function clearLiveCart(outletId: string): void {
  if (!outletId) return;
  forgetPaidLines(keyOf(outletId));
  deleteSync(keyOf(outletId));
}
