/*
 * Checks that lines not yet sent outlive a restart, a lock, a full storage and a damaged record,
 * and that nothing is charged twice. A restart is played by starting a second till on the disk of
 * the first, while the shop's server goes on. What happens to the bill in between decides whether
 * the drafts return to it, move to a merged bill or become a new order. Restoring runs in the
 * background, so the tests wait for the cart instead of reading it at once.
 */
import { expect, test, vi } from 'vitest';
import { orders } from '../../server/src/bills/rows';
import { customers } from '../../server/src/customers/rows';
import { storedValueMoves } from '../../server/src/customers/storedValueRows';
import { aCartLine } from '../order/cartLine.fixture';
import { createPowerCutStore } from '../platform/storage/powerCutStore';
import { startTillServer } from '../testing/startTillServer';
import { openCounter } from './counter.fixture';

const server = await startTillServer();

const food = aCartLine({
  name: 'Nasi Goreng',
  price: 60_000,
  lineDiscount: 5_000,
  modifiers: ['Pedas'],
  modifierIds: ['hot'],
});
const tea = aCartLine({ name: 'Teh', price: 25_000 });
/**
 * On 80.000, which is food at 55.000 after its discount and tea at 25.000, this gives 4.000
 * service and 8.000 tax, both reckoned on the 80.000: 92.000 in all.
 */
const cafe = { pb1_rate: '10', default_service_charge_pct: '5' };

/** A café, and its till after a restart. */
async function afterRestart(before: (first: Till, shop: Shop) => Promise<unknown>) {
  const shop = await openCounter(server, cafe);
  const power = createPowerCutStore();
  const first = await shop.startSelling(power);
  const end = first.keepLiveCart(shop.outletId, 'id-ID');
  await before(first, shop);
  // A change waits up to 200 ms before it is stored. Ending writes one that still waits, so the
  // second till finds the last cart on the disk.
  end();
  const till = await shop.startSelling(createPowerCutStore(power.disk));
  // Not waited for: the cart may still be empty when this helper returns.
  till.keepLiveCart(shop.outletId, 'id-ID');
  return { shop, till };
}
type Shop = Awaited<ReturnType<typeof openCounter>>;
type Till = Awaited<ReturnType<Shop['startSelling']>>;

const names = (till: Till) => till.getCart().order.map(({ name }) => name);

test('brings back what was not sent behind what is on the bill, and charges both once', async () => {
  const { shop, till } = await afterRestart(async (first, shop) => {
    const round = shop.paid([food]);
    const { order_id: orderId } = await first.openBill(round);
    // With baseline 1 only the tea is a draft and gets stored. The food has to come back from the
    // bill itself.
    first.swapCart({ ...round.cart, order: [food, tea], baseline: 1, orderId, nextType: 'delivery' });
  });
  await vi.waitFor(() => expect(names(till)).toEqual(['Nasi Goreng', 'Teh']));
  const cart = till.getCart();
  expect(cart).toMatchObject({ baseline: 1, orderNumber: '0001', nextType: 'delivery' });

  await till.addRound(cart.orderId!, shop.paid([tea]));
  // The tea has just been sent as a round, so both lines are on the bill now. With baseline 1 it
  // would still count as a draft.
  const sale = shop.paid(cart.order, { orderId: cart.orderId, baseline: 2 });
  // 55.000 and 25.000, with service and tax on both.
  expect(sale.totals.total).toBe(92_000);
  expect((await till.submitSale(sale)).kind).toBe('answered');
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [92_000] }]);
});

test('starts a new order with them when the bill was paid meanwhile, without the discount of that', async () => {
  const { till } = await afterRestart(async (first, shop) => {
    const round = shop.paid([food]);
    const { order_id: orderId } = await first.openBill(round);
    const discount = { amount: 5_000, reason: 'Teman' };
    first.swapCart({ ...round.cart, order: [food, tea], baseline: 1, orderId, discount, tip: 2_000 });
    // A second till, with a cart of its own, pays the bill while the first still holds the tea as
    // a draft.
    const other = await shop.startSelling();
    await other.submitSale(shop.paid([food], { orderId, baseline: 1 }));
  });
  await vi.waitFor(() => expect(names(till)).toEqual(['Teh']));
  expect(till.getCart()).toMatchObject({ baseline: 0, orderId: null, discount: null, tip: 0 });
});

test('goes on with the bill of all when its guests have joined others meanwhile', async () => {
  const { till } = await afterRestart(async (first, shop) => {
    const round = shop.paid([food]);
    const { order_id: orderId } = await first.openBill(round);
    first.swapCart({ ...round.cart, order: [food, tea], baseline: 1, orderId });
    const { order_id: merged_into } = await first.openBill(shop.paid([aCartLine({ name: 'Donat' })]));
    // The merge is written straight into the database and moves no lines, which is why the food is
    // missing from the expected cart.
    shop.db.update(orders, orderId, { status: 'merged', merged_into });
  });
  await vi.waitFor(() => expect(names(till)).toEqual(['Donat', 'Teh']));
});

test('puts an order aside for another guest, and goes on with it where the table is still free', async () => {
  const shop = await openCounter(server, cafe);
  const till = await shop.startSelling();
  const table = { id: 'five', code: '5' };
  till.swapCart({ order: [food, tea], table, guests: 3, tip: 2_000 });
  expect(till.swapTo(shop.outletId, { order: [aCartLine({ name: 'Donat' })] })).toBe(true);
  const [parked] = till.loadParkedOrders(shop.outletId);

  // The callback reports table five as taken, so the order comes back without table and guests but
  // keeps its tip. The order on the screen is put aside in exchange.
  till.restoreParked(shop.outletId, parked!.id, (id) => id === 'five');
  expect(till.getCart()).toMatchObject({ order: [food, tea], table: null, guests: 0, tip: 2_000 });
  expect(till.loadParkedOrders(shop.outletId).map(({ order }) => order[0]?.name)).toEqual(['Donat']);
});

test('leaves lines with their bill that the kitchen has or is about to get', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const cake = aCartLine({ name: 'Bolu' });
  const bill = { order: [food, tea, cake], baseline: 1, orderId: 'bill', table: { id: 'five', code: '5' } };
  // The food is on the bill by the baseline and the tea is on its way, which leaves only the cake
  // to be put aside.
  till.swapCart({ ...bill, sending: [tea.id] });
  till.swapTo(shop.outletId, {});
  expect(till.loadParkedOrders(shop.outletId)).toMatchObject([
    { order: [cake], table: bill.table, bill: { orderId: 'bill' } },
  ]);
});

test('finds the cart where it was after the till was locked', async () => {
  const shop = await openCounter(server);
  const till = await shop.startSelling();
  const lock = till.keepLiveCart(shop.outletId, 'id-ID');
  till.swapCart({ order: [food, tea] });
  // The lock comes before the first restore has answered, so that restore is dropped. The next
  // call finds lines in the cart and stores them without restoring.
  lock();
  till.keepLiveCart(shop.outletId, 'id-ID');
  // Gives a late restore time to show itself; without the wait the check could pass too early.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect([names(till), till.loadParkedOrders(shop.outletId)]).toEqual([['Nasi Goreng', 'Teh'], []]);
});

test('a full storage stops neither a tap nor the lock, and the cart is stored once there is room', async () => {
  const shop = await openCounter(server);
  const power = createPowerCutStore();
  const till = await shop.startSelling(power);
  power.cutAfter(0);
  const lock = till.keepLiveCart(shop.outletId, 'id-ID');
  // Keeping counts as begun even if the first save fails, since the error is caught and only
  // warned about.
  await vi.waitFor(() => expect(till.isCartKept.get()).toBe(true));
  till.swapCart({ order: [food] });
  lock();
  till.keepLiveCart(shop.outletId, 'id-ID');
  power.restore();
  // Saving again on return has failed as well, as the storage was still full. Only a further
  // change after `restore` brings the cart to the disk.
  till.swapCart({ order: [food, tea] });
  await vi.waitFor(() => expect([...power.disk.values()].join()).toContain('Teh'));
});

test('an order that was put aside while nobody knew whether the balance had paid it is not paid again', async () => {
  const shop = await openCounter(server);
  const power = createPowerCutStore();
  const till = await shop.startSelling(power);
  const { id } = shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  shop.db.insert(storedValueMoves, {
    customer_id: id,
    kind: 'topup',
    amount_minor: 100_000,
    paid_minor: 100_000,
    actor_user_id: shop.cashierId,
  });
  const cart = { order: [tea], customer: { id, name: 'Budi' } };
  const sale = shop.paid(cart.order, cart);
  const tenders = [{ method: 'stored_value', amount: 25_000 }];
  till.swapCart(cart);
  // The server books the sale but its answer is lost, so the till can't tell whether the balance
  // was charged.
  const heal = server.fail('/v1/sales', { dropAnswer: true });
  // Not awaited, because the test goes on while the outcome is open; a rejection is swallowed so
  // that it doesn't fail the run.
  void till.submitSale({ ...sale, tenders }).catch(() => undefined);
  await vi.waitFor(() => expect(shop.booked()).toHaveLength(1));
  till.swapTo(shop.outletId, { order: [food] });

  const next = await shop.startSelling(createPowerCutStore(power.disk));
  heal();
  expect(next.loadParkedOrders(shop.outletId)).toHaveLength(1);
  // Until the write left on the disk is taken up, the order still shows as put aside. Afterwards
  // it is gone and can't be paid a second time.
  await next.takeUpWrites();
  expect(next.loadParkedOrders(shop.outletId)).toEqual([]);
  await next.drain({ sendWhileOffline: true });
  // Even after the queue was sent, there must be one bill with one payment of 25.000.
  expect(shop.booked()).toEqual([{ status: 'closed', paid: [25_000] }]);
});

test('a stored line that lacks a field is kept aside, and the till goes on with the others', async () => {
  const shop = await openCounter(server, cafe);
  const power = createPowerCutStore();
  const first = await shop.startSelling(power);
  const end = first.keepLiveCart(shop.outletId, 'id-ID');
  await vi.waitFor(() => expect(first.isCartKept.get()).toBe(true));
  first.swapCart({ order: [food, tea] });
  // The same two lines are now stored twice, in the live cart and among the parked orders, so that
  // both readers are tested.
  first.parkOrder(shop.outletId, first.parkOnSwap(first.getCart())!);
  end();
  // Takes the price from the food only, as the tea costs 25.000, and drops the tip. A missing
  // price costs the line, while a missing tip is read as 0.
  const lacking = (text: string) => text.replace('"price":60000', '"cost":1').replace('"tip":0,', '');
  const left = [...power.disk].map(
    ([key, text]) => [key, /livecart|parked/.test(key) ? lacking(text) : text] as const,
  );
  const till = await shop.startSelling(createPowerCutStore(left));
  till.keepLiveCart(shop.outletId, 'id-ID');
  await vi.waitFor(() => expect(names(till)).toEqual(['Teh']));
  expect(till.getCart().tip).toBe(0);
  const parked = () => till.loadParkedOrders(shop.outletId).map(({ order }) => order.map(({ name }) => name));
  expect(parked()).toEqual([['Teh']]);
  const { unreadableRecords } = await import('../api/storage/unreadable');
  // Two, since the food was lost once from each record. Reading the parked orders again must not
  // change what is left.
  await vi.waitFor(() => expect(unreadableRecords.get()).toBe(2));
  expect(parked()).toEqual([['Teh']]);
  expect([...till.power.disk].filter(([key]) => key.includes('recovery'))).toHaveLength(2);
});
