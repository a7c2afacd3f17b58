import type { ActiveOrder } from '@meradin/wire/bills/orders';
import { paidAheadBy } from '../booking/paidAhead';
import type { AheadOnBill } from '../booking/writes';
import { resolveOrderId } from '../outbox/ids/serverIds';
import type { EntryOf, OutboxEntry, OutboxEntryKind } from '../outbox/queue/entry';

/** A write of this till, with what the server has answered to it. */
export interface BillWrite {
  entry: OutboxEntry;
  orderId?: string;
  orderNumber?: string;
  lineIds?: readonly string[];
}

/** What a write of each kind does to the open bills. */
export type BillChanges = {
  [Kind in OutboxEntryKind]: (bills: OpenBills, entry: EntryOf<Kind>, write: BillWrite) => void;
};

export type OpenBills = ReturnType<typeof openBills>;

/** The server's list while this till's writes are laid over it, one after the other. */
export function openBills(listed: readonly ActiveOrder[], writes: readonly BillWrite[], outletId: string) {
  const tabs = new Map(listed.map((tab) => [tab.id, tab]));
  /** Bills that the server lists under its own id, while later writes may still name the local one. */
  const listedAs = new Map<string, string>();
  const idOf = (id: string) => listedAs.get(id) ?? resolveOrderId(id);
  const find = (id: string) => tabs.get(idOf(id));
  return {
    writes,
    outletId,
    all: (): readonly ActiveOrder[] => [...tabs.values()],
    find,
    change(id: string, edit: (tab: ActiveOrder) => ActiveOrder): void {
      const tab = find(id);
      if (tab) tabs.set(tab.id, edit(tab));
    },
    /** Null where nothing is left of a bill. */
    changeAll(edit: (tab: ActiveOrder) => ActiveOrder | null): void {
      for (const tab of tabs.values()) {
        const changed = edit(tab);
        if (changed) tabs.set(tab.id, changed);
        else tabs.delete(tab.id);
      }
    },
    /** The server may know it already, by the event that made it. */
    open(localId: string, event: string, make: (id: string) => ActiveOrder, orderId?: string): void {
      const known = listed.find((tab) => tab.client_event_id === event);
      if (known) listedAs.set(localId, known.id);
      const id = orderId ?? idOf(localId);
      if (!tabs.has(id) && !known) tabs.set(id, make(id));
    },
    end: (id: string): void => void tabs.delete(idOf(id)),
  };
}

/** A bill on which nothing stands yet. `event` is what the server knows it by. */
export function emptyBill(
  id: string,
  outletId: string,
  event: string,
  { clientCreatedAt, enqueuedAt }: Pick<OutboxEntry, 'clientCreatedAt' | 'enqueuedAt'>,
) {
  const openedAt = clientCreatedAt ?? enqueuedAt;
  return {
    id,
    outlet_id: outletId,
    status: 'open' as const,
    source: 'cashier' as const,
    client_event_id: event,
    opened_at: openedAt,
    updated_at: openedAt,
    paid_to_date_minor: 0,
    paid_in_full: false,
  };
}

export const withAhead = (ahead: readonly AheadOnBill[] | undefined) =>
  ahead && { status: 'partial_paid' as const, ...paidAheadBy(ahead) };
