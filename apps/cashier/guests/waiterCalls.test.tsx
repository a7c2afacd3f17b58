/*
 * Tests waiter calls from both ends: first the till, with emitted signals and a component that
 * only runs the hook, then the server's answers to whoever rings.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { callWaiterAtTable } from '../api/guests/waiterCalls';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { openShop } from '../session/shop.fixture';
import { getNotifications } from '../shell/notices/notifications';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { useWaiterCalls } from './useWaiterCalls';

const server = await startTillServer();

function Till({ outletId }: { outletId: string }) {
  useWaiterCalls(outletId);
  return null;
}

test('a call from a table is shown at its outlet, and stays behind the bell', async () => {
  const call = { kind: 'waiter_call', table_id: 'a', table_code: '6', reason: 'bill' } as const;
  renderInTill(<Till outletId="here" />);
  // Goes out first and with another table, so a till that ignored the outlet would have two
  // notices and fail the exact match.
  emitStreamSignal('elsewhere', { ...call, table_code: '7' });
  emitStreamSignal('here', call);
  await screen.findByText('Meja 6 minta bon');
  expect(getNotifications()).toMatchObject([{ title: 'Meja 6 minta bon', kind: 'waiter_call' }]);
});

test('guests learn that nobody has heard them, and can’t ring without end', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  const { shop } = await openShop(server);
  const { id } = (await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '1' })).body;
  // No till is listening in this test, so the answer has to count no devices.
  expect(await callWaiterAtTable(id, 'call')).toMatchObject({ notified_devices: 0 });
  // With the call above, four rings go through. The fifth is refused, and the refusal says how
  // many seconds to wait.
  for (let more = 0; more < 3; more++) await callWaiterAtTable(id, 'bill');
  await expect(callWaiterAtTable(id, 'call')).rejects.toMatchObject({
    body: { retry_after_s: expect.any(Number) },
  });
});
