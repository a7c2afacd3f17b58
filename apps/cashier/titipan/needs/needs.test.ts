/*
 * Checks how needsOf sorts, groups and adds up one mixed quarantine together with two duplicates
 * on the board, one of them dismissed.
 */
import { expect, test } from 'vitest';
import type { OutboxEntry } from '../../api/outbox/queue/entry';
import { aDropOff } from '../board/goods.fixture';
import { needsOf } from './needs';

/**
 * Fills in just what a case needs and casts the rest away. The entries share one event id, which
 * doesn't disturb the grouping: that goes by nota number.
 */
const refused = (entry: object) => ({ clientEventId: 'event-1', ...entry }) as OutboxEntry;

test('a person settles equal numbers, money that came twice, and what the server refused, that of no goods last', () => {
  const twin = aDropOff({ order_id: 'twin', nota_number: 'LDY-A-0142·2', nota_duplicate: true });
  const seen = { ...twin, order_id: 'seen' };
  const needs = needsOf(
    [aDropOff(), twin, seen],
    [
      refused({
        kind: 'titipanCollect',
        orderId: 'order-142',
        notaNumber: 'LDY-A-0142',
        lastError: 'already collected [titipan_already_collected_paid]',
        body: {
          payment: { method: 'cash', amount: 20_000 },
          payments: [
            { method: 'cash', amount: 20_000 },
            { method: 'qris_dynamic', amount: 30_000 },
          ],
        },
      }),
      refused({ kind: 'partialPayment', orderId: 'order-142', lastError: 'amount_over_balance' }),
      refused({ kind: 'openTab', localOrderId: 'local-1', notaNumber: 'LDY-A-0150' }),
      refused({ kind: 'partialPayment', orderId: 'local-1', notaNumber: 'LDY-A-0150', amountMinor: 50_000 }),
      refused({ kind: 'partialPayment', orderId: 'some bill' }),
    ],
    new Set(['seen']),
  );
  // The second entry has no number of its own and gets it from its goods; it stays apart from the
  // double payment, as only refusals are joined. 'seen' is missing because it was dismissed.
  expect(needs.map(({ kind, nota }) => `${kind} ${nota}`)).toEqual([
    'paidTwice LDY-A-0142',
    'refused LDY-A-0142',
    'refused LDY-A-0150',
    'duplicate LDY-A-0142·2',
    'other ',
  ]);
  // What came by a code isn't at this till.
  expect(needs[0]).toMatchObject({ taken: 20_000 });
  // The order and its deposit became one need, and the 50.000 comes from the deposit.
  expect(needs[2]).toMatchObject({ entries: [{ kind: 'openTab' }, {}], taken: 50_000 });
});
