/*
 * Gives tests a fixed present, times counted back from it, and a sale whose parts each test can
 * replace.
 */
import type { NewSale } from '@meradin/wire/bills/sales';
import { aLine } from '../../server/src/testing/bills';
import { aSaleBody } from '../api/outbox/bodies.fixture';
import type { EntryOf } from '../api/outbox/queue/entry';

/**
 * Built from local time, so it is noon in whatever time zone the tests run.
 */
export const NOW = new Date(2026, 6, 2, 12, 0).getTime();
const HOUR = 3_600_000;
export const hoursAgo = (hours: number): string => new Date(NOW - hours * HOUR).toISOString();

/** Two coffees and a croissant to take away, paid in cash. */
type More = Partial<Omit<EntryOf<'sale'>, 'body'>> & { body?: Partial<NewSale> };
/**
 * more.body is merged field by field over the defaults, and body comes after ...more so that a
 * partial one can't replace it whole. Lists aren't merged: passing lines drops both default items.
 */
export const aCoffeeSale = (more: More = {}): EntryOf<'sale'> => ({
  kind: 'sale',
  clientEventId: 'sale-1',
  enqueuedAt: hoursAgo(1),
  ...more,
  body: aSaleBody('sale-1', {
    grand_total: 82_000,
    fulfillment_type: 'takeaway',
    cashier_user_id: 'rani',
    local_receipt_number: 'OFFLINE-0007',
    lines: [
      aLine({ item_id: 'latte', open_name: undefined, quantity: 2 }),
      aLine({ item_id: 'croissant', open_name: undefined }),
    ],
    payment: { method: 'cash', amount: 100_000 },
    ...more.body,
  }),
});
