/*
 * Plays a cashier's work on the selling screen against a test server whose answers can be held
 * back, to see what becomes of things tapped in the meantime. Tests open a shop with openCafe,
 * change the cart through its store or press buttons by their Indonesian labels, then compare the
 * notices, the cart and the server's rows. The delays leave a gap in which a test taps a dish,
 * opens a sheet or turns to other guests. Server and cart store are shared by the whole file, so
 * the hook after each test empties the cart and ends the staff session.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { orderItems, orders, payments } from '../../../server/src/bills/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { paymentMethods } from '../../../server/src/payment/paymentMethods';
import { stockLevels } from '../../../server/src/stock/ledger';
import { floorTables } from '../../../server/src/tables/tables';
import { aClose, aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { drain } from '../../api/outbox/drain';
import { getLists } from '../../api/outbox/queue/lists';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { refreshPaymentMethodsCache } from '../../api/payment/paymentMethods';
import { refreshInventoryLevelsCache } from '../../api/stock/inventoryLevels';
import { resumeTab } from '../../bills/resumeTab';
import { addItem } from '../../cart/addItem';
import { addLine } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { ToastHost } from '../../kit/toast/ToastHost';
import { decideCode } from '../../payment/qris/qris.fixture';
import { SessionContext } from '../../session/SessionContext';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession, lockStaff } from '../../session/staffSession';
import { loadParkedOrders } from '../../submit/parkedOrders';
import { swapTo } from '../../submit/swapTo';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SellView } from '../SellView';
import { closeSheet, getOpenSheet, openSheet } from '../sheets';

/**
 * One server for all tests here; openCafe opens a shop of its own on it for each test.
 */
const server = await startTillServer();
// The cart and the open sheet live outside the rendered tree, so a new render alone would not
// clear them. Both are changed inside act because mounted components may still listen.
afterEach(async () => {
  act(() => {
    closeSheet();
    swapCart({});
  });
  await lockStaff();
});

/** A café at which guests sit, and whose server takes its time. */
async function openCafe(about: Parameters<typeof openShop>[1] = {}) {
  // A fixed window of 1280 by 800 keeps the layout the same wherever the tests run.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { shop, person } = await openShop(server, about);
  const { db, outlet } = shop;
  // The position in the list becomes the display order: cash gets 0 and qris_dynamic gets 1.
  const methods = ['cash', 'qris_dynamic'].map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  // The row has to be on the server before the refreshes below, because the till works from its
  // cached copies of such settings.
  db.insert(paymentMethods, { id: outlet.id, methods });
  await refreshOutletsCache();
  await refreshPaymentMethodsCache(outlet.id);
  await openTill(shop);
  // Has to come before the render, which takes the staff session for granted with a non-null
  // assertion.
  await signInWith(person, '1234');
  const table = db.insert(floorTables, { outlet_id: outlet.id, code: '1', cleaning_status: 'clean' });
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <SellView />
      <ToastHost />
    </SessionContext>,
  );
  // Creates a dine-in bill of one line at table 1 by posting as the owner, past the till's own
  // cart and outbox. The till learns of it through fetchActiveTabs, and the bill handed back is
  // the till's view of it, ready for resumeTab.
  const open = async (price: number) => {
    const body = anOrder(outlet.id, {
      fulfillment_type: 'dine_in',
      table_id: table.id,
      lines: [aLine({ unit_price_minor: price })],
    });
    const { order_id } = (await shop.owner.post('/v1/orders', body)).body;
    const bill = (await fetchActiveTabs(outlet.id)).find(({ id }) => id === order_id)!;
    return { bill, order_id };
  };
  return {
    shop,
    table,
    open,
    // Holds back answers of paths with "orders" or "sales" by 450 ms. It returns the function that
    // tests keep as "mend" and call when the slow part is over.
    slow: () => server.fail(/orders|sales/, { delay: 450 }),
    paid: () => db.list(payments).map(({ method, amount }) => `${method} ${amount}`),
    // The batch id goes along with the name, so that two rounds with the same dish can still be
    // told apart.
    rounds: () => db.list(orderItems).map(({ open_name, batch_id }) => [open_name, batch_id]),
  };
}

/**
 * Puts an open item straight into the cart store without going through the screen, so it lands at
 * once even while a request is pending. A fresh UUID goes with every tap.
 */
const tap = (name: string, price: number) =>
  act(() =>
    changeCart((cart) => addLine(cart, { name, price, qty: 1, isOpenItem: true }, crypto.randomUUID()).cart),
  );
/**
 * Waits for at least one match and clicks the last, since the same label can be on the screen and
 * in a sheet rendered after it.
 */
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);

// The bill is 28,500 and the cake 15,000. Had the late tap slipped into the payment, 43,500 would
// be asked for instead of 28,500.
test.each(['cash', 'qris_dynamic'])(
  'what is tapped after "pay" is not in the payment (%s)',
  async (method) => {
    const cafe = await openCafe();
    const { bill, order_id } = await cafe.open(28_500);
    act(() => void resumeTab(bill));
    const mend = cafe.slow();
    await press(/^Bayar/);
    tap('Kue', 15_000);
    if (method === 'cash') {
      await press('Uang pas');
      await press('Terima pembayaran');
    } else {
      await press(/QRIS/, 'radio');
      // The charge must have reached the gateway before it can be settled by its id, and its
      // amount already shows that the cake is not in it.
      await waitFor(() => expect(server.gateway.list()).toMatchObject([{ amount: 28_500 }]));
      await decideCode(() => server.gateway.decide(server.gateway.list()[0]!.id, 'settled'));
    }
    await screen.findByText('Lunas');
    mend();
    expect(cafe.paid()).toEqual([`${method} 28500`]);
    expect(cafe.shop.db.get(orders, order_id).status).toBe('closed');
    // It waits at the same table, and the cashier hears of it.
    await screen.findByText('Belum dibayar dan masih di pesanan: 1 Kue');
    // The paid bill is closed, so the cake must not keep its order id. The table stays, because
    // the guests still sit there.
    expect(getCart()).toMatchObject({ order: [{ name: 'Kue' }], orderId: null, table: { code: '1' } });
  },
);

// Each row holds the button, the end of the notice and the dishes that reach the server. "Bayar
// nanti" still sends the tea without the cake; the payment button sends nothing and opens no
// payment.
test.each([
  ['Bayar nanti', 'Ini tidak ikut dikirim', ['Teh']],
  [/^Bayar Rp/, 'Belum lanjut ke pembayaran', []],
])(
  'whoever presses %s right after a dish that has run out reads what became of both',
  async (name, said, sent) => {
    const cafe = await openCafe();
    const { db, owner, outlet } = cafe.shop;
    db.update(outlets, outlet.id, { modules: [] });
    await refreshOutletsCache();
    const cake = { name_localized: { 'id-ID': 'Kue' }, kind: 'menu_item', unit_price_minor: 20_000 };
    const { item } = (await owner.post('/v1/items', { ...cake, is_inventory_tracked: true })).body;
    const level = { outlet_id: outlet.id, item_variant_id: item.variants[0].id, last_movement_at: null };
    // A tracked item with a level of 0 is what makes the cake count as run out. The refresh after
    // it brings that level to the till.
    db.insert(stockLevels, { ...level, quantity: '0' });
    await refreshInventoryLevelsCache(outlet.id);
    const { bill } = await cafe.open(20_000);
    act(() => void resumeTab(bill));
    tap('Teh', 12_000);
    // The stock answer takes 450 ms and addItem is not awaited, so the button below is pressed
    // before the till knows whether there is any cake.
    const mend = server.fail(/inventory/, { delay: 450 });
    await screen.findByText('Teh');
    act(() => void addItem(item, {}));
    await press(name);
    await screen.findByText(`Kue habis. ${said}`);
    mend();
    // The first line is the one the bill was opened with, so slice(1) leaves just what the till
    // has sent since.
    await waitFor(() =>
      expect(
        cafe
          .rounds()
          .slice(1)
          .map(([dish]) => dish),
      ).toEqual(sent),
    );
    expect(screen.queryByText('Terima pembayaran')).toBeNull();
  },
);

// Covers both kinds of trouble in turn. With an answer 900 ms late the usual notice appears; with
// the connection cut the notice says that the kitchen has not got the item yet, and a second one
// follows once it has.
test('a slow answer alarms nobody; without a connection whoever sent the round hears when the kitchen has it', async () => {
  const cafe = await openCafe({ uses_kds: true });
  cafe.shop.device('kds');
  await refreshOutletsCache();
  act(() => swapCart({ table: { id: cafe.table.id, code: '1' } }));
  tap('Kopi', 28_000);
  const mend = server.fail(/orders/, { delay: 900 });
  await press(/^Kirim ke dapur/);
  await screen.findByText(/^1 item dikirim ke dapur/);
  mend();
  // An empty queue means that the round has left the outbox, so the bill can be fetched below.
  await waitFor(() => expect(getLists().queue).toEqual([]));

  const [bill] = await act(() => fetchActiveTabs(cafe.shop.outlet.id));
  act(() => void resumeTab(bill!));
  tap('Teh', 12_000);
  const connect = cutConnection(server);
  await press(/^Kirim ke dapur/);
  await screen.findByText('Dapur belum menerima 1 item · Meja 1');
  connect();
  // Starts the sending by hand, so the test does not depend on when the till notices the
  // connection again.
  await act(() => drain({ sendWhileOffline: true }));
  await screen.findByText('Dapur sudah menerima 1 item · Meja 1');
});

// Text given as a string has to match in full, so "1 item dicatat" would not be satisfied by a
// notice that carries the number as well. The two delays therefore really tell the two notices
// apart.
test.each([
  ['a slow server numbers a new order a moment after the notice', 900, '1 item dicatat'],
  ['the notice has the number of the list and the receipt', 0, '1 item dicatat · 0001'],
])('%s', async (_, delay, said) => {
  const cafe = await openCafe();
  act(() => swapCart({ orderType: 'takeaway' }));
  tap('Kopi', 28_000);
  const mend = server.fail(/orders/, { delay });
  await press('Bayar nanti');
  await screen.findByText(said);
  mend();
  await waitFor(() => expect(cafe.shop.db.list(orders)).toMatchObject([{ order_number: '0001' }]));
  await waitFor(() => expect(getLists().queue).toEqual([]));
});

test('what is tapped while a round is on its way follows it to the same bill', async () => {
  const cafe = await openCafe();
  act(() => swapCart({ table: { id: cafe.table.id, code: '1' } }));
  tap('Kopi', 28_000);
  const mend = cafe.slow();
  await press('Bayar nanti');
  // From here the first round is under way; a tap any earlier would simply go along with it.
  await waitFor(() => expect(getCart().sending).toHaveLength(1));
  tap('Kopi', 28_000);
  // A baseline of 1 means that the first line is on the bill already and the second is still to be
  // sent. The same dish at the same price must stay two lines of one, because a single line of two
  // would blur that border.
  await waitFor(() => expect(getCart()).toMatchObject({ baseline: 1, order: [{ qty: 1 }, { qty: 1 }] }));
  await press('Bayar nanti');
  await waitFor(() => expect(getCart().order).toEqual([]));
  mend();
  // Two different batches within one order: the second coffee is a round of its own, yet opens no
  // second bill.
  const [first, second] = cafe.rounds();
  expect([first![0], second![0]]).toEqual(['Kopi', 'Kopi']);
  expect(first![1]).not.toBe(second![1]);
  expect(cafe.shop.db.list(orders)).toHaveLength(1);
  expect(loadParkedOrders(cafe.shop.outlet.id)).toEqual([]);
});

test('whoever still chooses something when the answer comes adds it to the same bill', async () => {
  const cafe = await openCafe();
  act(() => swapCart({ table: { id: cafe.table.id, code: '1' } }));
  tap('Kopi', 28_000);
  const mend = cafe.slow();
  await press('Bayar nanti');
  await waitFor(() => expect(getCart().sending).toHaveLength(1));
  // The open sheet stands for a cashier who is still choosing. In the test above the cart ends up
  // empty after sending; here it must stay on the bill with its table, so that the choice has
  // somewhere to go.
  act(() => openSheet({ kind: 'openItem' }));
  await screen.findByText(/^1 item dicatat/);
  mend();
  expect(getCart()).toMatchObject({ baseline: 1, table: { code: '1' } });
});

test('what was put aside of a bill is there again before it is paid', async () => {
  const cafe = await openCafe();
  const { bill } = await cafe.open(196_000);
  const other = await cafe.open(20_000);
  act(() => void resumeTab(bill));
  tap('Kentang', 22_000);
  // Turning to another bill parks the unsent fries together with the id of the bill they belong
  // to. Resuming that bill takes them off the parked list again.
  act(() => void resumeTab(other.bill));
  expect(loadParkedOrders(cafe.shop.outlet.id)).toMatchObject([
    { order: [{ name: 'Kentang' }], table: { code: '1' }, bill: { orderId: bill.id } },
  ]);
  act(() => void resumeTab(bill));
  expect(loadParkedOrders(cafe.shop.outlet.id)).toEqual([]);
  await press(/^Bayar Rp/);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  // 196,000 of the bill and 22,000 for the fries make 218,000, so the parked line was back before
  // the sum was taken.
  expect(cafe.paid()).toEqual(['cash 218000']);
});

test('the list of what was put aside leads back to the bill, or to a new order once that is paid', async () => {
  const cafe = await openCafe();
  const { bill, order_id } = await cafe.open(20_000);
  // Adds fries to the bill, turns to an empty cart so that they are parked, and opens the list of
  // parked orders. It runs twice: once while the bill is open and once before it gets paid
  // elsewhere.
  const putAside = () => {
    act(() => void resumeTab(bill));
    tap('Kentang', 22_000);
    act(() => void swapTo(cafe.shop.outlet.id, {}));
    act(() => openSheet({ kind: 'parked' }));
  };
  putAside();
  await press('Lanjutkan');
  expect(getCart()).toMatchObject({ orderId: bill.id, baseline: 1, order: [{}, { name: 'Kentang' }] });

  act(() => swapCart({}));
  putAside();
  // Pays the bill on the server behind the till's back. The fetch below lets the till find out
  // before the fries are taken up again.
  await cafe.shop.owner.post(
    `/v1/orders/${order_id}/close-and-pay`,
    aClose([aLine({ unit_price_minor: 20_000 })]),
  );
  await act(() => fetchActiveTabs(cafe.shop.outlet.id));
  await press('Lanjutkan');
  await screen.findByText(/sudah dibayar di kasir lain/);
  // With the bill paid, just the fries come back, without an order id but still at table 1.
  expect(getCart()).toMatchObject({ orderId: null, order: [{ name: 'Kentang' }], table: { code: '1' } });
});

test('what was put aside comes to the bill of all when another till has joined them', async () => {
  const cafe = await openCafe();
  const { bill, order_id } = await cafe.open(20_000);
  const other = await cafe.open(30_000);
  act(() => void resumeTab(bill));
  tap('Donat', 12_000);
  act(() => void swapTo(cafe.shop.outlet.id, {}));
  // Written straight into the row, as if another till had merged the bills. Following merged_into
  // has to lead the donut to the other bill.
  cafe.shop.db.update(orders, order_id, { status: 'merged', merged_into: other.order_id });
  await act(() => fetchActiveTabs(cafe.shop.outlet.id));
  act(() => openSheet({ kind: 'parked' }));
  await press('Lanjutkan');
  await screen.findByText(/^Kasir lain menggabungkan bon ini/);
  expect(getCart()).toMatchObject({ orderId: other.bill.id, order: [{}, { name: 'Donat' }] });
  expect(loadParkedOrders(cafe.shop.outlet.id)).toEqual([]);
});

test('whoever turns to other guests while the first round is on its way finds the rest with its bill', async () => {
  const cafe = await openCafe();
  const { outlet } = cafe.shop;
  act(() => swapCart({ table: { id: cafe.table.id, code: '1' } }));
  tap('Kopi', 28_000);
  const mend = cafe.slow();
  await press('Bayar nanti');
  await waitFor(() => expect(getCart().sending).toHaveLength(1));
  tap('Donat', 15_000);
  act(() => void swapTo(outlet.id, {}));
  // Only the coffee has arrived at the server. The donut was tapped after the round had left and
  // is kept on the till.
  await waitFor(() => expect(cafe.rounds()).toHaveLength(1));
  mend();
  const [bill] = await fetchActiveTabs(outlet.id);
  act(() => void resumeTab(bill!));
  // The line on the bill comes first and counts into the baseline; the donut follows it as still
  // unsent.
  expect(getCart()).toMatchObject({ baseline: 1, order: [{ name: 'Kopi' }, { name: 'Donat' }] });
});

// The prices are those of all lines on the coffee's order: 20,000 and 28,000 if it joined the
// phone order, 28,000 alone on a bill of its own.
test.each([
  ['their bill', /Rp 20\.000/, [20_000, 28_000]],
  ['a bill of its own', 'Bon sendiri', [28_000]],
])('the first round for a table that has got a bill since goes onto %s', async (_, choice, prices) => {
  const cafe = await openCafe();
  act(() => swapCart({ table: { id: cafe.table.id, code: '1' } }));
  tap('Kopi', 28_000);
  // Its guests have ordered by their phones meanwhile.
  const { order_id } = await act(() => cafe.open(20_000));
  // The till may still be busy with the order of the test before.
  await waitFor(() => {
    fireEvent.click(screen.getByRole('button', { name: 'Bayar nanti' }));
    screen.getByText(/Meja ini sekarang sudah punya bon/);
  });
  await press(choice);
  await waitFor(() => expect(getCart().order).toEqual([]));
  const lines = cafe.shop.db.list(orderItems);
  const [coffee] = lines.filter(({ open_name }) => open_name === 'Kopi');
  const together = lines.filter((line) => line.order_id === coffee!.order_id);
  expect(together.map(({ unit_price_minor }) => unit_price_minor)).toEqual(prices);
  expect(coffee!.order_id === order_id).toBe(prices.length > 1);
});

// Both waits are shorter than the 450 ms delay, so the cart is swapped before the answer to "pay"
// is in. The 1,200 ms afterwards leave a late payment sheet time enough to show itself.
test.each([0, 200])(
  'whoever turns to other guests %i ms after “pay” asks none of them for money',
  async (ms) => {
    const { shop, open, slow } = await openCafe();
    const { bill } = await open(28_000);
    act(() => void resumeTab(bill));
    slow();
    await press(/^Bayar Rp/);
    await new Promise((done) => setTimeout(done, ms));
    act(() => void swapTo(shop.outlet.id, { orderType: 'takeaway' }));
    await new Promise((done) => setTimeout(done, 1_200));
    expect(getOpenSheet()).toBeNull();
  },
);
