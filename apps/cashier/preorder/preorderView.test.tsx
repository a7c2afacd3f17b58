/*
 * Drives the preorder board of the till through its own buttons and fields against a test server,
 * and then checks what the screen says and what the server holds. Before each test a new shop is
 * opened and its account put into the session, so that the first order of a test is A-0007, the
 * next A-0008 and so on. Orders are mostly placed and changed straight on the server through the
 * helpers of `shop`, before the board is rendered. An umbrella costs 45.000, from which nearly all
 * the sums follow. Where a step changes the server without the screen showing it, the test polls
 * for it.
 */
import { cleanup, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { debts } from '../../server/src/customers/debts';
import { outlets } from '../../server/src/outlet/outlets';
import { paymentMethods } from '../../server/src/payment/paymentMethods';
import { DAY_MS, openShop } from '../../server/src/preorder/shop.fixture';
import { titipanStates } from '../../server/src/titipan/rows';
import { pairSelfFromSession } from '../api/device/pairing';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { getStockMap } from '../api/stock/stockMap';
import { writeRecords } from '../api/write/writeRecords';
import { ToastHost } from '../kit/toast/ToastHost';
import { setSession } from '../session/merchantSession';
import { SessionContext } from '../session/SessionContext';
import { anAccount } from '../session/shop.fixture';
import { enterAsOwner } from '../session/staffSession';
import { renderInTill } from '../testing/renderInTill';
import { scanCode } from '../testing/scanCode';
import { startTillServer } from '../testing/startTillServer';
import { ArrivalSheet, offerArrived } from './arrivals/ArrivalSheet';
import { PreorderView } from './PreorderView';

/**
 * One server serves all the tests here. What keeps them apart is the shop that is opened anew
 * before each.
 */
const server = await startTillServer();
/**
 * Assigned before each test, so it may only be read inside a test or in a function that a test
 * calls.
 */
let shop: Awaited<ReturnType<typeof openShop>>;

beforeEach(async () => {
  // A fixed wide screen, so that the layout does not hang on the size the test environment
  // reports. Several tests click another order in the list while one is open.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  // The fixed fee of 25.000 is what the tests of cancelling count with: of a deposit of 45.000,
  // 20.000 goes back.
  shop = await openShop(server, { cancel_fee_kind: 'fixed', cancel_fee_value: 25_000 });
  // Pairing is given no more than the outlet's id, so the session has to be set before it.
  await setSession(anAccount(shop));
  await pairSelfFromSession(shop.outlet.id);
  await refreshOutletsCache();
});

/**
 * Waits for the button to appear, and fails if several match. A string has to be the whole name of
 * the button, so 'Bayar Rp 90.000' checks the sum as well; a regular expression is for names of
 * which only a part matters.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
/**
 * A function, since the session is made from the shop of the running test. ToastHost is rendered
 * beside the board because many tests read the outcome from a toast.
 */
const open = () =>
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <PreorderView />
      <ToastHost />
    </SessionContext>,
  );

// Five umbrellas cost 225.000, of which 50.000 and 65.000 are paid ahead, so 110.000 is left for
// both orders together. Handing over 120.000 gives 10.000 back.
test('one payment settles all that has come, and the rest stays on the board', async () => {
  const { order, deposit, act, row, umbrellas, till } = shop;
  const [first, second, later] = [
    await order({}, { lines: [umbrellas(2)] }),
    await order({}, { lines: [umbrellas(3)] }),
    await order(),
  ];
  // The two deposits differ, so a payment shared out evenly would not settle both orders.
  await deposit(first.order_id, 50_000);
  await deposit(second.order_id, 65_000);
  await act(first.order_id, 'lines-ready', { goods_ready_qty: 2 });
  await act(second.order_id, 'lines-ready', { goods_ready_qty: 3 });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Bayar Rp 110.000');
  await press('120.000');
  await press('Terima pembayaran');
  const done = await screen.findByRole('button', { name: 'Selesai' });
  // The receipt, which comes a moment later, says it as well.
  within(screen.getByText('Kembalikan ke pelanggan').parentElement!).getByText('10.000');
  screen.getByText(/untuk total Rp 110\.000/);
  // Reads the server anew at each call, as the poll below needs: the last order may be collected a
  // moment after the screen is done.
  const states = async () =>
    Promise.all([first, second, later].map(async ({ order_id }) => (await row(order_id)).status));
  await expect.poll(states).toEqual(['collected', 'collected', 'received']);
  // Sales count the whole 225.000, deposits included, and not merely the 110.000 of this payment.
  // The third order adds nothing, as nobody has paid or fetched it.
  const { body } = await till.get(`/v1/shifts/${till.shiftId}/x-report`);
  expect(body).toMatchObject({ gross_sales: 225_000, expected_cash: 525_000 });
  fireEvent.click(done);
  // The dialog has to be gone before the board is looked at; the order that did not come must
  // still be on it.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  screen.getByTestId('goods-A-0009');
});

// 'dim' is a part of the open order's own name, so its paper stays. 'an' fits the other two but
// not this one, so the paper closes, even though two orders match and neither is the obvious one
// to open.
test('the next customer’s name closes the order that was open, and a part of its own leaves it there', async () => {
  const { order, umbrellas } = shop;
  for (const customer_name of ['Dimas', 'Bu Ani', 'Bu Anita'])
    await order({}, { customer_name, lines: [umbrellas(1)] });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  const lookFor = (value: string) =>
    fireEvent.change(screen.getByLabelText(/^Cari|^Nota/), { target: { value } });
  // Queried and not awaited, because the paper has to stay or go with the change of the text
  // itself.
  const paper = () => screen.queryByTestId('pick-A-0007');
  lookFor('dim');
  expect(paper()).not.toBeNull();
  lookFor('an');
  expect(paper()).toBeNull();
});

// Both orders have come, but only the first is paid in full, which is why its button hands over
// without asking for money.
test('an answer that comes late closes nothing that was opened meanwhile', async () => {
  const { order, deposit, act, umbrellas } = shop;
  for (const customer_name of ['Dimas', 'Bu Ani']) {
    const { order_id } = await order({}, { customer_name, lines: [umbrellas(1)] });
    await act(order_id, 'lines-ready', { goods_ready_qty: 1 });
    if (customer_name === 'Dimas') await deposit(order_id, 45_000);
  }
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  // The answer takes 300 ms, long enough to open A-0008 in between. It applies to one call only.
  server.fail(/collect/, { delay: 300 }, { times: 1 });
  await press('Serahkan');
  fireEvent.click(screen.getByTestId('goods-A-0008'));
  await screen.findByText(/A-0007 sudah diserahkan/);
  // Checked only after the toast for A-0007, when the late answer has been dealt with: A-0008 must
  // still be open with its own 45.000 to pay.
  screen.getByRole('button', { name: 'Bayar Rp 45.000' });
});

// The two orders have different quantities, so the sum on the button tells which one is open:
// 45.000 for A-0007 and 90.000 for A-0008. Were both added up, it would say 135.000.
test('a scanned nota is only looked up, and takes the place of the last one; a hand’s Enter settles it', async () => {
  const { order, act, umbrellas } = shop;
  for (const [customer_name, quantity] of [['Dimas', 1] as const, ['Bu Ani', 2] as const]) {
    const { order_id } = await order({}, { customer_name, lines: [umbrellas(quantity)] });
    await act(order_id, 'lines-ready', { goods_ready_qty: quantity });
  }
  open();
  // The scans are sent only once the board has its orders.
  await screen.findByTestId('goods-A-0008');
  scanCode('PRE-A-0007');
  await screen.findByRole('button', { name: 'Bayar Rp 45.000' });
  scanCode('PRE-A-0008');
  await screen.findByRole('button', { name: 'Bayar Rp 90.000' });
  // The goods themselves, with what was typed on the paper.
  scanCode('2000000000282');
  // The code of the goods must leave the order that is open as it was, at 90.000.
  await screen.findByRole('button', { name: 'Bayar Rp 90.000' });
  const search = screen.getByLabelText(/^Cari|^Nota/);
  // Sets the whole text and presses Enter, as both a scanner that types and a hand do. What tells
  // them apart is the text: a full code is only looked up, while '0007' goes on to the payment. Of
  // two codes run together the last one counts.
  const enter = (value: string) => {
    fireEvent.change(search, { target: { value } });
    fireEvent.keyDown(search, { key: 'Enter' });
  };
  // Android types it behind the last one.
  enter('PRE-A-0008PRE-A-0007');
  await screen.findByRole('button', { name: 'Bayar Rp 45.000' });
  enter('PRE-A-0007');
  // That nothing opens can't be awaited, so the test gives a dialog 100 ms to appear before it
  // looks.
  await new Promise((done) => setTimeout(done, 100));
  expect(screen.queryByRole('dialog')).toBeNull();
  enter('0007');
  await screen.findByRole('dialog');
});

// The first order was promised for two days ago and the second was not, so the list of late ones
// hides the second. A search must look beyond the list that was chosen, or the cashier would think
// the order does not exist.
test('whoever is looked for is found, whichever list stood alone on the board', async () => {
  const { order, db } = shop;
  const { order_id: late } = await order();
  // Written straight into the table, to give the order a promised day that is already over.
  db.update(titipanStates, late, { ready_at: new Date(Date.now() - 2 * DAY_MS).toISOString() });
  await order({}, { customer_name: 'Bu Ani' });
  open();
  await press(/^Lewat janji/);
  expect(screen.queryByText('Bu Ani')).toBeNull();
  fireEvent.change(screen.getByLabelText(/^Nota/), { target: { value: 'an' } });
  await screen.findByText('Bu Ani');
});

// Three orders share one number under two people's names, one of them written once with 'mas'
// before it. The same person's orders are taken together, while the other person's is offered but
// left unticked.
test('who shares a number with others is offered what has come for them by name, and takes only their own', async () => {
  const { order, act, row, umbrellas } = shop;
  const orderFor = (customer_name: string) => order({}, { customer_name, lines: [umbrellas(1)] });
  const [dimas, ani, again] = [
    await orderFor('Dimas'),
    await orderFor('Bu Ani'),
    await orderFor('mas Dimas'),
  ];
  // Only the other person's order has come at first, so it is the one that is offered beside the
  // open A-0007.
  await act(ani.order_id, 'lines-ready', { goods_ready_qty: 1 });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  const anis = await screen.findByRole('checkbox', { name: /^Bu Ani, / });
  expect(anis.getAttribute('aria-checked')).toBe('false');
  for (const { order_id } of [dimas, again]) await act(order_id, 'lines-ready', { goods_ready_qty: 1 });
  // The board is closed and rendered again so that it starts from what has come since, with
  // nothing chosen before.
  cleanup();
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  // Two orders of 45.000. With the third it would be 135.000, so the sum already shows that it was
  // left out.
  await press('Bayar Rp 90.000');
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByRole('button', { name: 'Selesai' });
  const states = [dimas, ani, again].map(async ({ order_id }) => (await row(order_id)).status);
  // The order of the other person stays 'ready': neither paid nor handed out by this payment.
  expect(await Promise.all(states)).toEqual(['collected', 'ready', 'collected']);
});

// One payment of 135.000 covers both orders, but they are collected one after the other. Both have
// to be on record before the first is answered, or a till that ends there would forget that the
// second is paid.
test('a till that ends while the first of two orders leaves knows of the other, which is paid, too', async () => {
  const { order, act, umbrellas } = shop;
  const ids: string[] = [];
  for (const quantity of [1, 2]) {
    const { order_id } = await order({}, { lines: [umbrellas(quantity)] });
    await act(order_id, 'lines-ready', { goods_ready_qty: quantity });
    ids.push(order_id);
  }
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Bayar Rp 135.000');
  await press('Uang pas');
  // Without a number of times this failure lasts until `mend` is called, which holds the till at
  // the first order for as long as the test needs.
  const mend = server.fail(/collect$/, { dropAnswer: true });
  await press('Terima pembayaran');
  // The records have to name both orders in the order in which they were placed, not just the one
  // being sent.
  await waitFor(() =>
    expect(writeRecords().map(({ entry }) => 'orderId' in entry && entry.orderId)).toEqual(ids),
  );
  mend();
  await screen.findByRole('button', { name: 'Selesai' });
  // Once everything has been answered no record may be left, or the till would take the orders up
  // again later.
  expect(writeRecords()).toEqual([]);
});

// Two umbrellas are paid with 90.000 and then become one, so 45.000 too much is paid. Handing over
// has to lead to the refund first.
test('whoever has paid too much gets the difference before they leave', async () => {
  const { order, deposit, act, staff, umbrellas } = shop;
  const { order_id: id, lines } = await order({ pay_timing: 'now' }, { lines: [umbrellas(2)] });
  await deposit(id, 90_000);
  const { item_id, item_variant_id: variant_id } = umbrellas(1);
  // The old line is removed and a new one added in a single edit, so the order is never without
  // goods.
  const one = { removed_line_ids: [lines[0]!.id], added: [{ item_id, variant_id, quantity: 1 }] };
  await act(id, 'edit', { reason: 'Jadi satu', ...one }, await staff('manager'));
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  // Nobody has said that it has come, but the cashier holds it.
  fireEvent.click(await screen.findByTestId('pick-A-0007'));
  await screen.findByText('Lebih bayar');
  await press('Serahkan');
  // The same button that hands over a paid order opens this dialog instead, with 90.000 - 45.000
  // to give back.
  const sheet = within(await screen.findByRole('dialog', { name: 'Kembalikan kelebihan bayar' }));
  sheet.getByRole('button', { name: /Kembalikan.*45\.000/ });
});

// One payment of 90.000 on the tab has to become two debts of 45.000, one for each order, so that
// each can be traced to its order.
test('a member takes two orders along and owes both of them', async () => {
  const { order, act, db, outlet, umbrellas, owner } = shop;
  // The outlet gets the tab as a second method beside cash; the customer is a stored one, as a
  // debt needs somebody who owes it.
  const methods = ['cash', 'tab'].map((method, at) => ({ method, enabled: true, display_order: at }));
  db.insert(paymentMethods, { id: outlet.id, methods: methods as never });
  const customer_id = (await owner.post('/v1/customers', { name: 'Budi', phone: '081200001420' })).body.id;
  for (const quantity of [1, 1]) {
    const { order_id } = await order({}, { customer_id, lines: [umbrellas(quantity)] });
    await act(order_id, 'lines-ready', { goods_ready_qty: quantity });
  }
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Bayar Rp 90.000');
  fireEvent.click(await screen.findByText('Utang'));
  await press(/^Catat/);
  await screen.findByText('Utang dicatat');
  expect(db.list(debts)).toMatchObject([
    { customer_id, amount_minor: 45_000 },
    { customer_id, amount_minor: 45_000 },
  ]);
});

// Of the deposit of 45.000 the shop keeps its fee of 25.000 and gives back 20.000. The way of
// paying back changes the words on the button but not the sum.
test('what has come is marked from the list, and cancelling gives back what the shop may not keep', async () => {
  const { order, deposit, row, umbrellas } = shop;
  const { order_id: id } = await order({ dp_agreed_minor: 45_000 }, { lines: [umbrellas(2)] });
  await deposit(id, 45_000);
  open();
  fireEvent.click(await screen.findByTestId('act-A-0007'));
  // The mark from the list has to reach the server before the order is opened, so that the menu is
  // that of an order that is ready.
  await waitFor(async () => expect(await row(id)).toMatchObject({ status: 'ready' }));
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Menu pesanan');
  fireEvent.click(await screen.findByTestId('menu-cancel'));
  const sheet = within(await screen.findByRole('dialog', { name: 'Batalkan pre-order' }));
  fireEvent.click(sheet.getByRole('button', { name: 'Transfer' }));
  sheet.getByRole('button', { name: /Batalkan & transfer.*20\.000/ });
  fireEvent.click(sheet.getByRole('button', { name: 'Tunai' }));
  fireEvent.click(sheet.getByRole('button', { name: /Batalkan & kembalikan.*20\.000/ }));
  await waitFor(async () => expect((await shop.board()).map(({ status }) => status)).toEqual([]));
  await screen.findByText(/A-0007 dibatalkan, Rp 20\.000 dikembalikan/);
});

// Whether a reference was typed decides what the cashier is told: that the 20.000 is still to be
// sent, or that it has been. The order is cancelled in both cases.
test.each([
  ['nobody has sent yet is asked for', '', /A-0007 dibatalkan\. Transfer Rp\s20\.000 ke Budi/],
  ['has a reference is said to be done', 'TRX 88', /A-0007 dibatalkan, Rp\s20\.000 dikembalikan/],
])('a transfer that %s', async (_, reference, said) => {
  const { order, deposit, umbrellas } = shop;
  const { order_id: id } = await order({ dp_agreed_minor: 45_000 }, { lines: [umbrellas(2)] });
  await deposit(id, 45_000);
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Menu pesanan');
  fireEvent.click(await screen.findByTestId('menu-cancel'));
  const sheet = within(await screen.findByRole('dialog', { name: 'Batalkan pre-order' }));
  fireEvent.click(sheet.getByRole('button', { name: 'Transfer' }));
  fireEvent.change(sheet.getByLabelText('Nomor referensi'), { target: { value: reference } });
  // Found by its test id, since the words on the button depend on the way the money goes back.
  fireEvent.click(sheet.getByTestId('cancel-preorder'));
  await screen.findByText(said);
});

// The goods cost 90.000 and 45.000 of it is paid. Past the limit the deposit may be kept, yet the
// order can still be paid and fetched until somebody closes it by hand.
test('a deposit that nobody came for stays in the shop, though the goods can still be fetched', async () => {
  const { order, deposit, act, db, umbrellas } = shop;
  const { order_id: id } = await order({ dp_agreed_minor: 45_000 }, { lines: [umbrellas(2)] });
  await deposit(id, 45_000);
  await act(id, 'lines-ready', { goods_ready_qty: 2 });
  // One day more than the 30 that the order allows, so the limit is just over. The days are set on
  // the order itself, which keeps its own terms.
  const goods_ready_at = new Date(Date.now() - 31 * DAY_MS).toISOString();
  db.update(titipanStates, id, { dp_forfeit_days: 30, goods_ready_at, ready_at: goods_ready_at });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await screen.findByRole('button', { name: 'Bayar Rp 45.000' });
  await press('Menu pesanan');
  fireEvent.click(await screen.findByTestId('menu-forfeit'));
  fireEvent.click(await screen.findByTestId('forfeit-preorder'));
  await screen.findByText('A-0007 ditutup, Rp 45.000 tetap di toko');
  expect(db.find(titipanStates, id)).toMatchObject({ status: 'cancelled' });
});

// The first cancelling takes effect on the server but its answer is lost, so the sheet stays open
// as if nothing had happened. The second try must report the 20.000 of the first, even with
// another reason chosen.
test('an order that was cancelled without anybody learning of it says what went back then', async () => {
  const { order, deposit, umbrellas, board } = shop;
  const { order_id: id } = await order({ dp_agreed_minor: 45_000 }, { lines: [umbrellas(2)] });
  await deposit(id, 45_000);
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Menu pesanan');
  fireEvent.click(await screen.findByTestId('menu-cancel'));
  const mend = server.fail(/\/cancel$/, { dropAnswer: true });
  fireEvent.click(await screen.findByTestId('cancel-preorder'));
  // The empty board proves that the server has cancelled the order, before the connection is
  // mended.
  await waitFor(async () => expect(await board()).toEqual([]));
  mend();
  // The customer has changed their mind about the reason, by which all of it would go back.
  fireEvent.click(await screen.findByRole('button', { name: 'Barang kosong' }));
  fireEvent.click(await screen.findByTestId('cancel-preorder'));
  await screen.findByText(/A-0007 dibatalkan, Rp 20\.000 dikembalikan/);
});

// Of 45.000 there is 12.350 left after the deposit. The nearest 500 would be 12.500, more than is
// owed, so the cash is cut down to 12.000. That makes 44.650 paid and leaves 350.
test('cash paid ahead is cut down to the smallest coin, and what is below it stays owed', async () => {
  const { order, deposit, db, outlet, row, umbrellas } = shop;
  db.update(outlets, outlet.id, { rounding_strategy: 'nearest_500' });
  const { order_id: id } = await order({}, { lines: [umbrellas(1)] });
  await deposit(id, 32_650);
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Menu pesanan');
  // Paying from the menu leaves the goods in the shop, so the rest may stay open until the pickup.
  fireEvent.click(await screen.findByTestId('menu-pay'));
  await press(/^Lanjut Rp/);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText(/sisa Rp 350/);
  expect(await row(id)).toMatchObject({ paid_minor: 44_650, balance_minor: 350 });
});

// Two pieces are there to share out. The older order gets the one it needs, and the other gets 1
// of its 3; once the older is unticked, both pieces go to the second.
test('goods that have just come are kept for those who have waited longest, unless somebody is left out', async () => {
  const { order, row, umbrellas, outlet } = shop;
  const first = await order({}, { lines: [umbrellas(1)] });
  const second = await order({}, { lines: [umbrellas(3)] });
  renderInTill(
    <>
      <ArrivalSheet />
      <ToastHost />
    </>,
  );
  // Called from outside of React, so the sheet has to be rendered by then to show the offer.
  await offerArrived(outlet.id, [umbrellas(1).item_variant_id!]);
  await screen.findByRole('checkbox', { name: /A-0008.*1 dari 3/ });
  fireEvent.click(screen.getByRole('checkbox', { name: /A-0007.*1 dari 1/ }));
  screen.getByRole('checkbox', { name: /A-0008.*2 dari 3/ });
  await press('Simpan untuk 1 pre-order');
  await screen.findByText('1 pre-order ditandai');
  // The first order was left out and keeps nothing. The second has 2 of 3 and so remains
  // 'received', as only a complete order is ready.
  expect(await row(first.order_id)).toMatchObject({ goods_ready_qty: '0' });
  expect(await row(second.order_id)).toMatchObject({ goods_ready_qty: '2', status: 'received' });
  // Whoever counts the shelf next reads so.
  const { item_id, item_variant_id } = umbrellas(1);
  // The stock map follows a moment after the orders. It must show the two pieces as put aside, or
  // they would seem free to sell.
  await waitFor(() => expect(getStockMap(outlet.id).get(item_id!)?.putAside?.get(item_variant_id!)).toBe(2));
});

// Two of three are kept, so the order is not ready. Taking the mark back sets the quantity to
// nought and leaves the order itself open.
test('what is kept of an order that is still incomplete can be sold again', async () => {
  const { order, act, row, umbrellas } = shop;
  const { order_id: id } = await order({}, { lines: [umbrellas(3)] });
  await act(id, 'lines-ready', { goods_ready_qty: 2 });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Menu pesanan');
  await press(/Ternyata belum ada/);
  await waitFor(async () => expect(await row(id)).toMatchObject({ goods_ready_qty: '0' }));
});

// All three have come, but one is split off on a nota of its own for 45.000. The other two stay on
// A-0007, and ticking that as well brings the sum to 45.000 + 90.000 = 135.000.
test('who takes one of several along first pays for that one, though the others have come, too', async () => {
  const { order, act, umbrellas } = shop;
  const { order_id } = await order({}, { lines: [umbrellas(3)] });
  await act(order_id, 'lines-ready', { goods_ready_qty: 3 });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await press('Menu pesanan');
  await press(/Ambil sebagian dulu/);
  await press('Kurangi satu');
  await screen.findByText('Kurang bayar');
  await press('Buat nota untuk 1 barang');
  await screen.findByRole('button', { name: 'Bayar Rp 45.000' });
  fireEvent.click(await screen.findByTestId('pick-A-0007'));
  await screen.findByRole('button', { name: 'Bayar Rp 135.000' });
});

// The shelf covers an order of 2 but not one of 9. The first can be marked ready at once; for the
// second the cashier has to state that the goods are there after all, so the button says something
// else.
test('goods that are missing have come once somebody says so, and those on the shelf are ready', async () => {
  const { order, umbrellas } = shop;
  await order({}, { lines: [umbrellas(2)] });
  await order({}, { lines: [umbrellas(9)] });
  open();
  fireEvent.click(await screen.findByTestId('goods-A-0007'));
  await screen.findByRole('button', { name: 'Siap' });
  fireEvent.click(screen.getByTestId('goods-A-0008'));
  await screen.findByRole('button', { name: 'Barangnya sudah ada' });
});
