import type { EntryOf } from '../api/outbox/queue/entry';

export const NOW = new Date(2026, 6, 2, 12, 0).getTime();
const HOUR = 3_600_000;
export const hoursAgo = (hours: number): string => new Date(NOW - hours * HOUR).toISOString();

/** Two coffees and a croissant to take away, paid in cash. */
export const aCoffeeSale = (more: Partial<EntryOf<'sale'>> = {}): EntryOf<'sale'> => ({
  kind: 'sale',
  clientEventId: 'sale-1',
  enqueuedAt: hoursAgo(1),
  ...more,
  body: {
    client_event_id: 'sale-1',
    grand_total: 82_000,
    fulfillment_type: 'takeaway',
    cashier_user_id: 'rani',
    local_receipt_number: 'OFFLINE-0007',
    lines: [
      { item_id: 'latte', quantity: 2 },
      { item_id: 'croissant', quantity: 1 },
    ],
    payment: { method: 'cash', amount: 100_000 },
    ...more.body,
  },
});
