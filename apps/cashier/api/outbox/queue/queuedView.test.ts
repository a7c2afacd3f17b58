import { expect, test } from 'vitest';
import { aCloseBody, anEventBody, anOpenShift, aStartBody } from '../bodies.fixture';
import { aNote, aSale, startOutbox } from '../outbox.fixture';
import { WAITING_FOR_PREVIOUS_CLOSE } from '../outcome';
import type { EntryOf, OutboxEntry } from './entry';

const start = async () => ({ ...(await startOutbox()), ...(await import('./queuedView')) });
const enqueuedAt = '2026-07-01T03:00:00.000Z';
const common = (clientEventId: string, queueSeq: number) => ({ clientEventId, queueSeq, enqueuedAt });

const aPayment: EntryOf<'partialPayment'> = {
  ...common('payment', 9),
  kind: 'partialPayment',
  orderId: 'order-1',
  amountMinor: 50_000,
  paymentMethod: 'cash',
  actorUserId: 'user-1',
};

test('shows what the queue will change, in the order of sending', async () => {
  const { editLists, noteTabPaymentSent, queuedHoldsNow, queuedTabPaymentsNow, sentTabPaymentsNow } =
    await start();
  const session = { sessionId: 'session-1', localOrderId: 'order-1' };
  const queue: OutboxEntry[] = [
    {
      ...common('move', 2),
      kind: 'moveTable',
      localOrderId: 'order-1',
      newTableId: 'table-2',
      fromTableId: 'table-1',
    },
    {
      ...common('close', 1),
      kind: 'closeAndPay',
      localOrderId: 'order-2',
      paidTableId: 'table-3',
      body: aCloseBody('close'),
    },
    {
      ...common('start', 3),
      ...session,
      kind: 'rentalStart',
      billMode: 'new',
      tableId: 'unit-1',
      body: aStartBody(),
    },
    {
      ...common('start 2', 4),
      ...session,
      kind: 'rentalStart',
      billMode: 'new',
      tableId: 'unit-1',
      reservationId: 'booking-1',
      body: aStartBody(),
    },
    { ...common('pause', 5), ...session, kind: 'rentalEvent', body: anEventBody('pause') },
    {
      ...common('unit', 6),
      ...session,
      kind: 'rentalEvent',
      body: anEventBody('move', { target_table_id: 'unit-2' }),
    },
    { ...common('undo', 7), ...session, kind: 'rentalEvent', body: anEventBody('undo') },
    {
      ...common('merge', 8),
      kind: 'orderAbsorb',
      sourceOrderId: 'order-3',
      targetOrderId: 'order-1',
      actorUserId: '',
      toTableId: 'table-2',
    },
    aPayment,
  ];
  editLists(() => ({ queue }));

  expect(queuedHoldsNow()).toEqual([
    { kind: 'close', orderId: 'order-2', tableId: 'table-3' },
    { kind: 'move', orderId: 'order-1', fromTableId: 'table-1', toTableId: 'table-2' },
    { kind: 'rentalStart', reservationId: 'booking-1', tableId: 'unit-1', sessionId: 'session-1' },
    { kind: 'rentalMove', sessionId: 'session-1', toTableId: 'unit-2' },
    { kind: 'rentalUndo', sessionId: 'session-1' },
    { kind: 'merge', sourceOrderId: 'order-3', toTableId: 'table-2' },
  ]);
  expect(queuedHoldsNow()).toBe(queuedHoldsNow());
  const payment = { clientEventId: 'payment', orderId: 'order-1', amountMinor: 50_000 };
  expect(queuedTabPaymentsNow()).toEqual([payment]);

  noteTabPaymentSent(aPayment);
  editLists(() => ({ queue: [] }));
  expect([queuedHoldsNow(), queuedTabPaymentsNow()]).toEqual([[], []]);
  expect(sentTabPaymentsNow()).toMatchObject([payment]);
});

test('a shift waits for its own money only', async () => {
  const { closeShiftPendingCount, editLists, setActiveTenant } = await start();
  const open = (clientEventId: string, queueSeq: number, lastError?: string): OutboxEntry => ({
    ...common(clientEventId, queueSeq),
    kind: 'openShift',
    localShiftId: `shift-local-${clientEventId}`,
    body: anOpenShift(),
    lastError,
  });
  const queue = [
    open('this', 1),
    { ...aNote('note'), queueSeq: 2 },
    { ...aSale('sale'), queueSeq: 3 },
    { ...aSale('foreign'), queueSeq: 4, tenantId: 'B' },
    open('next', 5, WAITING_FOR_PREVIOUS_CLOSE),
    { ...aSale('later'), queueSeq: 6 },
  ];
  setActiveTenant('A');
  editLists(() => ({ queue: queue.map((entry) => ({ tenantId: 'A', ...entry })) }));
  expect(await closeShiftPendingCount()).toBe(2);
});
