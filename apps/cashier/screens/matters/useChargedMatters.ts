import { useMemo } from 'react';
import { listOwnEntries } from '../../api/outbox/queue/counts';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { useOutboxValue } from '../../api/outbox/useOutboxValue';
import { useCart } from '../../cart/cartStore';
import { loadParkedOrders } from '../../submit/parkedOrders';

const NONE: readonly OutboxEntry[] = [];

/** What the counter has decided to charge, on an order or in a sale of which the server doesn't know yet. */
export function useChargedMatters(outletId: string): ReadonlySet<string> {
  const order = useCart((cart) => cart.order);
  const entries = useOutboxValue(listOwnEntries, NONE);
  return useMemo(() => {
    const lines = [...order, ...loadParkedOrders(outletId).flatMap((each) => each.order)];
    const sent = entries.flatMap((entry) => {
      if (entry.kind !== 'sale') return [];
      return (entry.body.lines ?? []).flatMap(({ paket_charge_ref: ref }) => ref ?? []);
    });
    return new Set([...lines.flatMap(({ paketCharge: ref }) => ref ?? []), ...sent]);
  }, [order, entries, outletId]);
}
