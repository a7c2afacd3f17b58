import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { lifecycle } from '../platform/lifecycle';

const POLL_MS = 30_000;
/** A sale on a marketplace changes several orders one after another. */
const SIGNAL_MS = 400;

/**
 * Looks again while somebody sees the till: now and then, when the server says that something has changed, and when people
 * come back to it. Returns the function that ends it.
 */
export function keepReading(outletId: string, look: () => void): () => void {
  let soon: ReturnType<typeof setTimeout> | undefined;
  const timer = setInterval(() => lifecycle.isForeground() && look(), POLL_MS);
  const endSignals = onOrderStreamSignal((where, { kind, isBack }) => {
    if (where !== outletId || !(kind === 'marketplace_orders_changed' || isBack)) return;
    if (!lifecycle.isForeground()) return;
    clearTimeout(soon);
    soon = setTimeout(look, SIGNAL_MS);
  });
  const endReturns = lifecycle.onForeground(look);
  return () => {
    clearInterval(timer);
    clearTimeout(soon);
    endSignals();
    endReturns();
  };
}
