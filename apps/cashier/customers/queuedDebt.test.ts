import { expect, test } from 'vitest';
import { loadCachedDebts, saveCachedDebts } from '../api/customers/debts';
import { aSaleBody } from '../api/outbox/bodies.fixture';
import { enqueue } from '../api/outbox/queue/queue';
import { newWrite } from '../api/write/newWrite';
import { noteTakenWrite } from '../api/write/takenWrites';
import { queuedDebt } from './queuedDebt';

const onAccount = (amount: number) => {
  const write = newWrite();
  const body = aSaleBody(write.clientEventId, {
    customer_id: 'ani',
    payment: { method: 'tab', amount },
    bon: { customer_id: 'ani' },
  });
  return { kind: 'sale' as const, ...write, body };
};

test('a member owes what this till has booked since it could last ask, and what waits in it', async () => {
  await saveCachedDebts('ani', { debts: [], open_total_amount_minor: 18_000, open_count: 1 });
  noteTakenWrite(onAccount(18_000));
  await enqueue(onAccount(5_000));
  expect(await loadCachedDebts('ani')).toMatchObject({ open_total_amount_minor: 36_000, open_count: 2 });
  expect([queuedDebt('ani'), queuedDebt('budi')]).toEqual([
    { amount: 5_000, count: 1 },
    { amount: 0, count: 0 },
  ]);
});
