/*
 * Checks how debts made on this till join those already known. Writes the server has taken are
 * added to the cached debts, while queued ones are counted apart by queuedDebt and joined in
 * useOwed.
 */
import type { ListedCustomer } from '@meradin/wire/customers/customers';
import type { Tenant } from '@meradin/wire/outlet/tenant';
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { saveCachedCustomers } from '../api/customers/customersCache';
import { loadCachedDebts, saveCachedDebts } from '../api/customers/debts';
import { aSaleBody } from '../api/outbox/bodies.fixture';
import { enqueue } from '../api/outbox/queue/queue';
import { keepTenant } from '../api/payment/receiptConfig';
import { newWrite } from '../api/write/newWrite';
import { noteTakenWrite } from '../api/write/takenWrites';
import { queuedDebt } from './queuedDebt';
import { useOwed } from './useOwed';

/**
 * A sale paid wholly on account; the bon names the member who owes it.
 */
const onAccount = (amount: number, customer_id = 'ani') => {
  const write = newWrite();
  const body = aSaleBody(write.clientEventId, {
    customer_id,
    payment: { method: 'tab', amount },
    bon: { customer_id },
  });
  return { kind: 'sale' as const, ...write, body };
};

test('a member owes what this till has booked since it could last ask, and what waits in it', async () => {
  await saveCachedDebts('ani', { debts: [], open_total_amount_minor: 18_000, open_count: 1 });
  noteTakenWrite(onAccount(18_000));
  await enqueue(onAccount(5_000));
  // 18,000 known and 18,000 taken make 36,000 in two debts. The 5,000 in the queue isn't in here,
  // but in queuedDebt below.
  expect(await loadCachedDebts('ani')).toMatchObject({ open_total_amount_minor: 36_000, open_count: 2 });
  expect([queuedDebt('ani'), queuedDebt('budi')]).toEqual([
    { amount: 5_000, count: 1 },
    { amount: 0, count: 0 },
  ]);
});

test('without a connection, somebody whose debts were never looked at here owes what the list says and what waits', async () => {
  await saveCachedCustomers([{ id: 'citra', open_debt_amount_minor: 30_000 } as ListedCustomer]);
  await keepTenant({ member_debt_ceiling_minor: 100_000 } as Tenant);
  // No debts are cached for this member, so the 30,000 comes from the customer list; with 60,000
  // waiting that makes 90,000.
  await enqueue(onAccount(60_000, 'citra'));
  const { result } = renderHook(() => useOwed('citra'));
  await waitFor(() =>
    expect(result.current).toMatchObject({ open_total_amount_minor: 90_000, ceiling_minor: 100_000 }),
  );
});
