import { randomUUID } from 'node:crypto';
import { expect, test } from 'vitest';
import { debts } from '../../server/src/customers/debts';
import { customers } from '../../server/src/customers/rows';
import { aCartLine } from '../order/cartLine.fixture';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import { startTillServer } from '../testing/startTillServer';
import { openOrderTill } from './orderTill.fixture';

const server = await startTillServer();

const food = aCartLine({ name: 'Nasi Goreng', price: 60_000 });
const tea = aCartLine({ name: 'Teh', price: 25_000 });
const cake = aCartLine({ name: 'Bolu', price: 20_000 });

const openTill = (power?: Parameters<typeof openOrderTill>[1]) => openOrderTill(server, power);

test('a round goes once, and leaves alone what was tapped meanwhile', async () => {
  const till = await openTill();
  till.swapCart({ order: [food, tea] });
  const presses = [till.sendDrafts(), till.sendDrafts()];
  till.changeCart((cart) => ({ ...cart, order: [...cart.order, cake] }));
  expect((await Promise.all(presses)).map(({ kind }) => kind)).toEqual(['sent', 'sent']);
  expect(till.getCart()).toMatchObject({ order: [food, tea, cake], baseline: 2, orderNumber: '0001' });

  await till.sendDrafts();
  expect(till.cooked()).toEqual(['Nasi Goreng', 'Teh', 'Bolu']);
  expect(till.slips).toEqual(['0001: 2', '0001: 1']);
  expect((await till.readDueBill())?.due).toBe(105_000);
  // Asked again, the bill has nothing new, and no line is drawn again.
  const cart = till.getCart();
  await till.readDueBill();
  expect(till.getCart()).toBe(cart);
});

test('what comes after the bill was paid elsewhere is a new order', async () => {
  const till = await openTill();
  till.swapCart({ order: [food] });
  await till.sendDrafts();
  const { orderId } = till.getCart();
  const other = await till.shop.startSelling();
  await other.submitSale(till.shop.paid([food], { orderId, baseline: 1 }));

  till.changeCart((cart) => ({ ...cart, order: [...cart.order, tea] }));
  expect(await till.sendDrafts()).toMatchObject({ kind: 'refused', lines: 'newOrder' });
  expect(till.getCart()).toMatchObject({ order: [tea], baseline: 0, orderId: null, sending: [] });
  await till.sendDrafts();
  expect(till.shop.booked().map(({ status }) => status)).toEqual(['closed', 'open']);
});

test('lines that are refused after the cashier went on wait with their table', async () => {
  const till = await openTill();
  const table = { id: 'no such table', code: '5' };
  till.swapCart({ order: [food], table });
  const round = till.sendDrafts();
  till.swapTo(till.shop.outletId, { order: [tea] });
  expect(await round).toMatchObject({ kind: 'refused', lines: 'parked' });
  expect(till.names()).toEqual(['Teh']);
  expect(till.loadParkedOrders(till.shop.outletId)).toMatchObject([{ order: [food], table }]);
});

test('a round that neither server nor device took goes again as the same one', async () => {
  const power = createPowerCutStore();
  const till = await openTill(power);
  till.swapCart({ order: [food] });
  server.fail('/v1/orders', { dropAnswer: true }, { times: 1 });
  power.cutAfter(0);
  await expect(till.sendDrafts()).rejects.toThrow();
  power.restore();
  till.changeCart((cart) => ({ ...cart, order: [...cart.order, tea] }));
  expect(await till.sendDrafts()).toMatchObject({ kind: 'sent', count: 1 });
  expect(till.getCart()).toMatchObject({ order: [food, tea], baseline: 1 });
  expect(till.cooked()).toEqual(['Nasi Goreng']);
});

test('a part that is paid ahead is taken off the bill, with and without a connection', async () => {
  const till = await openTill();
  const { kasirPayPart } = await import('../till/pay/kasirPayPart');
  till.swapCart({ order: [food] });
  await till.sendDrafts();
  for (const [offline, outcome] of [
    [false, 'posted'],
    [true, 'queued'],
  ] as const) {
    till.setForcedOffline(offline);
    const bill = (await till.readDueBill())!;
    const tender = { method: 'cash', amount: 10_000, tendered_amount: 10_000 };
    expect(await kasirPayPart(bill, tender, randomUUID())).toBe(outcome);
  }
  expect((await till.readDueBill())?.due).toBe(40_000);

  till.setForcedOffline(false);
  await till.drain({ sendWhileOffline: true });
  const bill = (await till.readDueBill())!;
  // The rest goes on a member's account, once and with the sale.
  const owes = till.shop.db.insert(customers, { name: 'Budi', tier: '', loyalty_points: 0, notes: '' });
  const tenders = [{ method: 'tab', amount: bill.due }];
  await till.submitSale({ ...bill, tenders, terms: { bon: { customer_id: owes.id } } });
  expect(till.shop.booked()).toEqual([{ status: 'closed', paid: [10_000, 10_000, 40_000] }]);
  expect(till.shop.db.list(debts)).toMatchObject([{ amount_minor: 40_000 }]);
});
