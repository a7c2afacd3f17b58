/*
 * Exercises the cancelling of coffees that the kitchen already has, with real till modules running
 * against a test server. openBill gives each test a shop and a startTill function, which can be
 * called again on the same stored data to act out a restart. The tests then compare what the bill
 * shows, which slips were printed, what waits in the queue and what the server has booked. A
 * cancel is followed through its possible ends: answered at once, queued, or refused.
 */
import { expect, test, vi } from 'vitest';
import { orderItems, orders } from '../../../server/src/bills/rows';
import { decidedModeId, decidedModes } from '../../../server/src/core/rights';
import { aCartLine } from '../../order/cartLine.fixture';
import { createPowerCutStore } from '../../platform/storage/powerCutStore';
import { openCounter } from '../../submit/counter.fixture';
import { startTillServer } from '../../testing/startTillServer';

const server = await startTillServer();

const coffees = aCartLine({ name: 'Kopi', price: 20_000, qty: 3 });

/** A café whose guests have ordered three coffees, and two teas in a second round. */
async function openBill() {
  const shop = await openCounter(server);
  const startTill = async (power?: ReturnType<typeof createPowerCutStore>) => {
    const till = { ...(await shop.startSelling(power)), ...(await import('./refusedCancels')) };
    const { queueSentLineCancel } = await import('./tabsCancel');
    const { newClientEventId } = await import('../write/clientEventId');
    // Each started till gets its own spy, so after a restart the count begins at zero and shows
    // only what the new till prints.
    const printed = vi.fn();
    till.slots.printKitchenCancel = printed;
    return {
      ...till,
      printed,
      /** Of the coffees, as the bill has them now. */
      cancel(orderId: string, cancelQty?: number) {
        // Looked up at the moment of the call, so a second cancel sees what the first one left. A
        // line without an id yet is sent with orderItemId undefined, and is then found by its
        // local_id.
        const [line] = till.findActiveTab(orderId)!.lines;
        const about = { lineName: 'Kopi', reason: 'Salah pesan', slip: { key: 'slip' } };
        return queueSentLineCancel({
          ...about,
          clientEventId: newClientEventId(),
          orderId,
          orderItemId: line!.id || undefined,
          line: { local_id: line!.local_id },
          cancelQty,
        });
      },
      /** What the guests pay for. */
      standing: (orderId: string) =>
        till
          .findActiveTab(orderId)!
          .lines.filter(({ kitchen_state }) => kitchen_state !== 'cancelled')
          .map(({ quantity, name }) => `${quantity} ${name}`),
    };
  };
  return { shop, startTill };
}

test('of three coffees one goes, at once and once, and then the others', async () => {
  const { shop, startTill } = await openBill();
  const till = await startTill();
  const { order_id: orderId } = await till.openBill(shop.paid([coffees]));
  // Not awaited on purpose: the next line must see 2 of 3 coffees before the server has answered.
  const cancelled = till.cancel(orderId, 1);
  expect(till.standing(orderId)).toEqual(['2 Kopi']);
  expect(await cancelled).toBe('done');
  expect(till.standing(orderId)).toEqual(['2 Kopi']);
  // The fresh bill from the server already lacks the cancelled coffee. Taking the noted cancel off
  // once more would show 1 instead of 2.
  await till.fetchActiveTabs(shop.outletId);
  expect(till.standing(orderId)).toEqual(['2 Kopi']);

  // Another till has taken them off as well, and this one's own cancel is still on its way.
  const { tabsWithWrites } = await import('./tabsView');
  const tab = till.findActiveTab(orderId)!;
  const orderItemId = tab.lines[0]!.id;
  // Asks for 3 where only 2 still stand: the line of 2 is cancelled whole, and the 1 cancelled
  // before keeps its quantity.
  const own = { kind: 'splitCancel', clientEventId: 'own', orderId, orderItemId, cancelQty: 3 };
  const [seen] = tabsWithWrites([tab], [{ entry: own as never }], shop.outletId);
  expect(seen!.lines.map(({ quantity, kitchen_state }) => [quantity, kitchen_state])).toEqual([
    ['2', 'cancelled'],
    ['1', 'cancelled'],
  ]);

  // Without a quantity the whole remaining line goes, here the last 2 coffees, with a second slip.
  expect(await till.cancel(orderId)).toBe('done');
  expect(till.standing(orderId)).toEqual([]);
  expect(till.printed).toHaveBeenCalledTimes(2);
  expect(shop.db.list(orderItems, { kitchen_state: 'cancelled' }).map(({ quantity }) => quantity)).toEqual([
    2, 1,
  ]);
});

test('a bill that was emptied over a slow connection is closed at once, though the cancel is still being sent again', async () => {
  const { shop, startTill } = await openBill();
  const till = { ...(await startTill()), ...(await import('./tabsVoid')) };
  const { order_id: orderId } = await till.openBill(shop.paid([coffees]));
  server.fail(/kitchen-state$/, { delay: 700 }, { times: 2 });
  expect(await till.cancel(orderId)).toBe('queued');
  await new Promise((resolve) => setTimeout(resolve, 400));
  await till.voidTab(orderId, { reason: 'Salah ketik', actorUserId: '' });
  await expect.poll(() => shop.db.list(orders).map(({ status }) => status)).toEqual(['voided']);
});

test('without a connection and over a restart the guests pay only for what they got', async () => {
  const { shop, startTill } = await openBill();
  const power = createPowerCutStore();
  const first = await startTill(power);
  first.setForcedOffline(true);
  const { order_id: orderId } = await first.openBill(shop.paid([coffees]));
  expect(await first.cancel(orderId, 1)).toBe('queued');
  // A queued cancel returns before queueSentLineCancel prints anything itself, so this one slip
  // comes from the queue's entry.
  expect(first.printed).toHaveBeenCalledOnce();

  // Only what reached the first till's disk is carried over.
  const till = await startTill(createPowerCutStore(power.disk));
  till.setForcedOffline(true);
  expect(till.standing(orderId)).toEqual(['2 Kopi']);
  await till.submitSale(shop.paid([{ ...coffees, qty: 2 }], { orderId, baseline: 1 }));
  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  expect(till.getLists()).toEqual({ queue: [], quarantine: [] });
  // Two coffees at 20,000 make 40,000; the cancelled third is not paid for.
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [40_000] }]);
  expect(till.printed).not.toHaveBeenCalled();
});

test.each([
  ['at once', false],
  ['when the connection is back', true],
])('a cancel that is refused %s brings the line back, until the cashier knows', async (_when, offline) => {
  const { shop, startTill } = await openBill();
  const capability = 'sales.line.cancel';
  // With this mode the server refuses a cashier's cancel and names approval as the next step.
  shop.db.insert(decidedModes, {
    id: decidedModeId('cashier', capability),
    role: 'cashier',
    capability,
    mode: 'approval',
  });
  const power = createPowerCutStore();
  const till = await startTill(power);
  const { order_id: orderId } = await till.openBill(shop.paid([coffees]));

  till.setForcedOffline(offline);
  expect(await till.cancel(orderId, 1)).toBe(offline ? 'queued' : 'refused');
  expect(till.standing(orderId)).toEqual([offline ? '2 Kopi' : '3 Kopi']);
  // Online the slip would follow only a successful answer, so a refusal prints none. Offline it is
  // printed on queueing, before the refusal can be known.
  expect(till.printed).toHaveBeenCalledTimes(offline ? 1 : 0);
  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  expect(till.standing(orderId)).toEqual(['3 Kopi']);

  // The refusal has to outlive a restart, and stays pending until it is acknowledged by its
  // clientEventId.
  const next = await startTill(createPowerCutStore(power.disk));
  const [refusal] = next.pendingLineCancelRefusals();
  expect(refusal).toMatchObject({ orderId, cancelQty: 1, nextStep: { kind: 'approval', capability } });
  next.ackLineCancelRefusal(refusal!.clientEventId);
  expect(next.pendingLineCancelRefusals()).toEqual([]);
});
