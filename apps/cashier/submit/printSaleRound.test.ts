import { expect, test, vi } from 'vitest';
import { orders } from '../../server/src/bills/rows';
import { calledNumber } from '../../server/src/kitchen/ticketRows';
import { startTillServer } from '../testing/startTillServer';
import { openCounter } from './counter.fixture';

const server = await startTillServer();

test.each([
  ['in time', undefined, /^0001: 1$/],
  ['after the change is on the screen', { delay: 600 }, /^0001: 1$/],
  ['too late', { delay: 2_200 }, /^OFFLINE-\d+: 1$/],
  ['never', { dropAnswer: true as const }, /^OFFLINE-\d+: 1$/],
])(
  'the kitchen gets a paid order once, by the number on the receipt, when the answer comes %s',
  async (_, fault, slip) => {
    const shop = await openCounter(server);
    const till = await shop.startSelling();
    if (fault) server.fail('/v1/sales', fault as { delay: number }, { times: 1 });
    const sale = shop.paid(undefined, { orderType: 'takeaway' });
    const sold = await till.submitSale(sale);
    await till.submitSale(sale);
    if (sold.kind === 'queued') await sold.late;
    await till.drain({ sendWhileOffline: true });
    expect(till.slips).toEqual([expect.stringMatching(slip)]);

    const inTime = sold.kind === 'queued' ? await sold.forPaper : sold;
    const onReceipt = inTime?.orderNumber ?? (sold.kind === 'queued' && sold.localReceiptNumber);
    expect(till.slips[0]).toBe(`${onReceipt}: 1`);
    await expect.poll(() => shop.db.list(orders).map(calledNumber)).toEqual([onReceipt]);
  },
);

test('a sale that the power cut off reaches the kitchen with the next start', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const { paymentWriteOf } = await import('./paymentWrite');
  const payment = await paymentWriteOf(shop.paid(undefined, { customerName: 'Budi' }));
  await till.keepRecord(payment);
  const owe = vi.spyOn(till.slots, 'setPrintState');
  const acknowledge = vi.spyOn(till.slots, 'onKitchenRoundAck');
  await till.takeUpWrites();
  await till.drain({ sendWhileOffline: true });
  const { clientEventId } = payment.entry;
  expect(owe).toHaveBeenCalledWith(clientEventId, { state: 'pending', liveAttemptEnded: true });
  expect(acknowledge).toHaveBeenCalledExactlyOnceWith(
    clientEventId,
    'cashier',
    expect.objectContaining({ ticket: expect.objectContaining({ customerName: 'Budi' }) }),
  );
});
