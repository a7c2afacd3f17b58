import type { Reservation } from '@meradin/wire/booking/reservations';
import { paidAheadAt } from '../../api/booking/paidAhead';
import { refreshReservationsCache } from '../../api/booking/reservations';
import { currentStatus } from '../../api/online/onlineStatus';
import { serverBillId } from '../../api/outbox/ids/serverIds';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import type { Cart } from '../../cart/cart';
import { createStore } from '../../platform/createStore';

/** So long a guest waits for news of a table. */
const PATIENCE_MS = 2_000;

const aheadAt = ({ table }: Cart, outletId: string) => paidAheadAt(outletId, table?.id);

/** It comes off their bill, so there has to be one. */
export const hasPaidAhead = (cart: Cart, outletId: string): boolean =>
  cart.orderId === null && aheadAt(cart, outletId).length > 0;

/** Bills that turned out to be those of others, each with the reservation it was asked about. */
const others = createStore<readonly string[]>([]);
const keyOf = (billId: string, { id }: Reservation) => `${billId} ${id}`;
export const noteOthers = (billId: string, row: Reservation) =>
  others.set([...others.get(), keyOf(billId, row)]);

/**
 * Somebody at this table has paid ahead, and the bill has another name than theirs: only whoever stands there knows
 * whether it is theirs. Without a connection nobody is asked, and the money stays in sight until somebody decides.
 */
export async function doubtfulAhead(
  cart: Cart,
  outletId: string,
): Promise<{ billId: string; row: Reservation } | null> {
  const billId = serverBillId(cart);
  const find = () =>
    aheadAt(cart, outletId).find((row) => billId && !others.get().includes(keyOf(billId, row)));
  if (!billId || !find() || currentStatus() === 'offline') return null;
  // The bill may have taken it a moment ago.
  await raceWithTimeout(refreshReservationsCache(outletId), PATIENCE_MS).catch(() => null);
  const row = find();
  return row ? { billId, row } : null;
}
