import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { orders, payments } from '../../../server/src/bills/rows';
import { customers } from '../../../server/src/customers/rows';
import { outlets } from '../../../server/src/outlet/outlets';
import { paymentMethods } from '../../../server/src/payment/paymentMethods';
import { aLine, anOrder, openTill } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { refreshLoyaltyProgram } from '../../api/customers/loyalty';
import { getSaldo } from '../../api/customers/storedValue';
import { refreshOutletsCache, saveCachedOutlets } from '../../api/outlet/outlets';
import { refreshPaymentMethodsCache } from '../../api/payment/paymentMethods';
import { refreshPromotions } from '../../api/promo/promotions';
import { newClientEventId } from '../../api/write/clientEventId';
import { resumeTab } from '../../bills/resumeTab';
import { addLine, emptyCart } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { decideCode } from '../../payment/qris/qris.fixture';
import { SessionContext } from '../../session/SessionContext';
import { type Serving, serving } from '../../session/servingGuest';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { CloseSummaryHoldContext } from '../../shift/ShiftContext';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ServingGuest } from '../ServingGuest';
import { closeSheet, getOpenSheet, openSheet } from '../sheets';
import { TillSheets } from '../TillSheets';
import { readBill, readDueBill } from './dueBill';
import { PaidSale } from './PaidSale';

const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  closeSheet();
  swapCart(emptyCart);
});

const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click((await screen.findAllByRole(role, { name })).at(-1)!);

/** Nobody can tap before the sheet has gone. */
async function serveNext() {
  await waitFor(() => expect(getOpenSheet()).toBeNull());
  await press('Pesanan baru');
}

type Shop = Awaited<ReturnType<typeof openShop>>['shop'];

const payAhead = ({ owner, outlet }: Shop, customerId: string, amount: number) =>
  owner.post(`/v1/customers/${customerId}/stored-value/topup`, {
    client_event_id: newClientEventId(),
    outlet_id: outlet.id,
    payment: { method: 'cash', amount },
  });

async function openCounter() {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await openTill(shop);
  await signInWith(person, '1234');
  const draw = () =>
    renderInTill(
      <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
        <TillSheets />
        <PaidSale width={480} />
      </SessionContext>,
    );
  const add = (name: string, price: number) =>
    changeCart(
      (cart) => addLine(cart, { name, price, qty: 1, isOpenItem: true, openTaxable: true }, name).cart,
    );
  const paid = () => shop.db.list(payments).map(({ method, amount }) => `${method} ${amount}`);
  const askForMoney = async () => openSheet({ kind: 'pay', bill: (await readDueBill())! });
  return { shop, draw, add, paid, askForMoney };
}

/** Later than a till waits before it goes on by itself. */
function answerLate() {
  const ask = globalThis.fetch;
  const late = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const answer = await ask(...request);
    await new Promise((resolve) => setTimeout(resolve, 700));
    return answer;
  });
  return () => late.mockRestore();
}

test('a till that is drawn anew knows what was handed over, and that it was paid', async () => {
  const { draw, add, paid, askForMoney } = await openCounter();
  add('Latte', 28_000);
  await askForMoney();
  const tablet = draw();
  await press('50.000');
  tablet.unmount();
  const turned = draw();
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  // What comes now is for the next guest.
  expect(getCart().order).toEqual([]);
  turned.unmount();
  draw();
  await screen.findByText('Lunas');
  await serveNext();

  add('Kue', 15_000);
  await askForMoney();
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['cash 28000', 'cash 15000']);
});

test('whoever would lock the till knows when the guest has gone', async () => {
  const { draw, add, askForMoney } = await openCounter();
  draw();
  renderInTill(<ServingGuest />);
  const seen: Serving[] = [serving.get()];
  const end = serving.subscribe(() => seen.push(serving.get()));
  act(() => add('Latte', 28_000));
  await act(askForMoney);
  await press('50.000');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  await waitFor(() => expect(getOpenSheet()).toBeNull());
  act(() => add('Kue', 15_000));
  end();
  expect(seen).toEqual([null, 'guest', 'change', 'guest']);
});

test.each([
  ['is handed over', serveNext],
  // After five minutes by a clock that follows the server's, at which the till looks once a minute.
  ['must have been, though nobody comes after', async () => void act(() => vi.advanceTimersByTime(360_000))],
])('a shift that another till closes leaves the change on the screen until it %s', async (_end, end) => {
  const { add, askForMoney } = await openCounter();
  vi.useFakeTimers({ shouldAdvanceTime: true });
  onTestFinished(() => void vi.useRealTimers());
  add('Latte', 28_000);
  let holds = 0;
  const hold = () => {
    holds++;
    return () => void holds--;
  };
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <CloseSummaryHoldContext value={{ hold }}>
        <TillSheets />
        <PaidSale width={480} />
      </CloseSummaryHoldContext>
    </SessionContext>,
  );
  await askForMoney();
  await press('50.000');
  await press('Terima pembayaran');
  await waitFor(() => expect(getOpenSheet()).toBeNull());
  expect(holds).toBe(1);
  await end();
  await waitFor(() => expect(holds).toBe(0));
});

test('when the owner has just turned a tax on, the guest hears the new sum first', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  add('Latte', 20_000);
  await askForMoney();
  draw();
  shop.db.update(outlets, shop.outlet.id, { pb1_rate: '10' });
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText(/22\.000/);
  expect(paid()).toEqual([]);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['cash 22000']);
});

test('a till that has heard of the end of a tax takes the old sum from nobody, however late the server answers', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  shop.db.update(outlets, shop.outlet.id, { pb1_rate: '10' });
  await refreshOutletsCache();
  add('Croissant', 20_000);
  await askForMoney();
  draw();
  await press('Uang pas');
  shop.db.update(outlets, shop.outlet.id, { pb1_rate: '0' });
  await refreshOutletsCache();
  const answerAgain = answerLate();
  await press('Terima pembayaran');
  await screen.findByText(/Sekarang Rp 20\.000/);
  answerAgain();
  expect(paid()).toEqual([]);
});

test('a tax that the prices hold already changes nothing for the guest, who pays at the first press', async () => {
  const { shop, draw, paid, askForMoney } = await openCounter();
  const line = { name: 'Latte', price: 22_000, qty: 1, isOpenItem: true, openTaxable: true };
  changeCart((cart) => addLine(cart, { ...line, openTaxInclusive: true }, 'latte').cart);
  await askForMoney();
  draw();
  shop.db.update(outlets, shop.outlet.id, { pb1_rate: '10' });
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['cash 22000']);
  expect(shop.db.list(orders)).toMatchObject([{ taxes_by_code: { PB1: 2_000 } }]);
});

test('money that came by code is a part of the payment, although the bill has grown meanwhile', async () => {
  const { shop, draw, paid, askForMoney } = await openCounter();
  const methods = ['cash', 'qris_dynamic'].map((method, at) => ({
    method,
    enabled: true,
    display_order: at,
  }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  await refreshPaymentMethodsCache(shop.outlet.id);
  const order = anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 45_000 })] });
  const { order_id } = (await shop.owner.post('/v1/orders', order)).body;
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  await askForMoney();
  draw();
  await press(/QRIS/, 'radio');
  await waitFor(() => expect(server.gateway.list()).toHaveLength(1));

  const more = { client_event_id: 'more', lines: [aLine({ unit_price_minor: 15_000 })] };
  await shop.owner.post(`/v1/orders/${order_id}/lines`, more);
  await decideCode(() => server.gateway.decide(server.gateway.list()[0]!.id, 'settled'));
  await screen.findByText(/QRIS.*45\.000/);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['qris_dynamic 45000', 'cash 15000']);
  expect(shop.db.get(orders, order_id).status).toBe('closed');
});

test('of a bill of which a part was paid at another till, only the rest is taken', async () => {
  const { shop, draw, paid, askForMoney } = await openCounter();
  const order = anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 45_000 })] });
  const { order_id } = (await shop.owner.post('/v1/orders', order)).body;
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  await askForMoney();
  draw();
  const part = { client_event_id: 'part', method: 'cash', amount: 20_000, bill_total_minor: 45_000 };
  expect((await shop.owner.post(`/v1/orders/${order_id}/partial-pay`, part)).status).toBeLessThan(300);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText(/^Bon berkurang.*25\.000/);
  await press('Uang pas');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['cash 20000', 'cash 25000']);
});

/** Guests pay 10.000 of 13.000, and the sheet is closed. */
async function handOverAPart() {
  const counter = await openCounter();
  const { shop, draw, paid, askForMoney } = counter;
  await shop.owner.post(
    '/v1/orders',
    anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 13_000 })] }),
  );
  resumeTab((await fetchActiveTabs(shop.outlet.id))[0]!);
  await askForMoney();
  draw();
  await press('Beberapa cara', 'radio');
  for (const key of ['1', '0', '000']) await press(key);
  await press(/^Terima Rp/);
  await press('Tutup pembayaran');
  await waitFor(() => expect(paid()).toEqual(['cash 10000']));
  return counter;
}

test('what a guest has handed over of an open bill counts in this shift, though the rest is paid later', async () => {
  const { paid, askForMoney } = await handOverAPart();
  await askForMoney();
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(paid()).toEqual(['cash 10000', 'cash 3000']));
});

test('a part that was mistyped, or that the guest has taken back, is undone in its notice', async () => {
  const { paid, askForMoney } = await handOverAPart();
  await press('Urungkan');
  await screen.findByText(/^Pembayaran.*dibatalkan/);
  expect(paid()).toEqual([]);
  await askForMoney();
  await press('Uang pas');
  await press('Terima pembayaran');
  await waitFor(() => expect(paid()).toEqual(['cash 13000']));
});

test.each([
  ['has ordered more', { lines: [aLine({ unit_price_minor: 10_000 })] }, 'lines', /bertambah.*55\.000/],
  ['has paid a part', { method: 'cash', amount: 20_000, bill_total_minor: 45_000 }, 'partial-pay', /25\.000/],
])(
  'a till that has heard that a guest %s elsewhere asks for the new sum, however late the server answers',
  async (_what, change, path, told) => {
    const { shop, draw, paid, askForMoney } = await openCounter();
    const order = anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 45_000 })] });
    const { order_id } = (await shop.owner.post('/v1/orders', order)).body;
    const [bill] = await fetchActiveTabs(shop.outlet.id);
    resumeTab(bill!);
    await askForMoney();
    draw();
    const body = { client_event_id: newClientEventId(), ...change };
    expect((await shop.owner.post(`/v1/orders/${order_id}/${path}`, body)).status).toBeLessThan(300);
    const before = paid();
    await act(readBill);
    await press('Uang pas');
    const answerAgain = answerLate();
    await press('Terima pembayaran');
    await screen.findByText(told);
    answerAgain();
    expect(paid()).toEqual(before);
  },
);

test.each([
  ['at once', () => () => {}],
  ['late', answerLate],
])(
  'a card that was charged before the bill grew pays its part, when the server says so %s',
  async (_when, answer) => {
    const { shop, draw, paid, askForMoney } = await openCounter();
    const order = anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 45_000 })] });
    const { order_id } = (await shop.owner.post('/v1/orders', order)).body;
    resumeTab((await fetchActiveTabs(shop.outlet.id))[0]!);
    await askForMoney();
    draw();
    const more = { client_event_id: newClientEventId(), lines: [aLine({ unit_price_minor: 10_000 })] };
    await shop.owner.post(`/v1/orders/${order_id}/lines`, more);
    await act(readBill);
    await press('Kartu', 'radio');
    await press('Mesin EDC sudah menyetujui', 'checkbox');
    const answerAgain = answer();
    await press('Terima pembayaran');
    await screen.findByText(/^Rp 45.000 sudah masuk/);
    answerAgain();
    await press('Tunai', 'radio');
    await press('Uang pas');
    await press('Terima pembayaran');
    await screen.findByText('Lunas');
    expect(paid()).toEqual(['edc_card 45000', 'cash 10000']);
  },
);

test('before a member pays later the cashier reads what they owe, and whoever is off the order owes nothing', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  const methods = ['cash', 'tab'].map((method, at) => ({ method, enabled: true, display_order: at }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  await refreshPaymentMethodsCache(shop.outlet.id);
  const member = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' };
  const { id } = shop.db.insert(customers, member);
  const later = async () => {
    add('Latte', 28_000);
    changeCart((cart) => ({ ...cart, customer: { id, name: 'Budi' } }));
    await askForMoney();
    const till = draw();
    await press(/^Utang/, 'radio');
    return till;
  };
  const first = await later();
  await press('Catat utang');
  await screen.findByText('Utang dicatat');
  // What is heard of it.
  expect(screen.getByTestId('paid-sale').getAttribute('aria-label')).toBe('Utang dicatat');
  await serveNext();
  first.unmount();

  await later();
  await screen.findByText(/Utang sekarang Rp 28\.000/);
  changeCart((cart) => ({ ...cart, customer: null }));
  await waitFor(() => expect(screen.queryByText(/Utang sekarang/)).toBeNull());
  await press('Pilih member');
  expect(paid()).toEqual(['tab 28000']);
});

test('a balance pays what it can, cash the rest, and once though the answer got lost', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  const member = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' };
  const { id } = shop.db.insert(customers, member);
  const topUp = (amount: number) => payAhead(shop, id, amount);
  await topUp(20_000);
  add('Latte', 28_000);
  changeCart((cart) => ({ ...cart, customer: { id, name: 'Budi' } }));
  await askForMoney();
  draw();
  await press(/^Saldo/, 'radio');
  await screen.findByText(/kurang Rp 8\.000/);
  await press(/^Terima Rp/);
  await press(/^(Semua|Uang pas)/);
  server.fail(/sales$/, { dropAnswer: true }, { times: 1 });
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(paid()).toEqual(['cash 20000', 'stored_value 20000', 'cash 8000']);
  expect((await getSaldo(id)).balance_minor).toBe(0);
  await serveNext();

  await topUp(50_000);
  const order = anOrder(shop.outlet.id, { lines: [aLine({ unit_price_minor: 45_000 })], customer_id: id });
  const { order_id } = (await shop.owner.post('/v1/orders', order)).body;
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  await askForMoney();
  await press(/^Saldo/, 'radio');
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  expect(shop.db.get(orders, order_id).status).toBe('closed');
  expect((await getSaldo(id)).balance_minor).toBe(5_000);
});

test('what a balance paid ahead and the bill no longer needs goes back there, without a manager', async () => {
  const { shop, draw, paid, askForMoney } = await openCounter();
  const member = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' };
  const { id } = shop.db.insert(customers, member);
  await payAhead(shop, id, 50_000);
  const order = anOrder(shop.outlet.id, { lines: [aLine(), aLine()], customer_id: id });
  const { order_id, line_ids } = (await shop.owner.post('/v1/orders', order)).body;
  const ahead = { client_event_id: 'ahead', method: 'stored_value', amount: 40_000 };
  await shop.owner.post(`/v1/orders/${order_id}/partial-pay`, ahead);
  const cancel = { client_event_id: 'cancel', state: 'cancelled', reason: 'Habis' };
  await shop.owner.patch(`/v1/order-items/${line_ids[0]}/kitchen-state`, cancel);
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  await askForMoney();
  draw();
  await screen.findByText('Tidak ada uang tunai yang keluar');
  await press('Selesaikan');
  await screen.findByText('Lunas');
  expect(readText(screen.getByTestId('paid-sale'))).toContain('Rp 12.000 kembali ke saldo member');
  expect(paid()).toEqual(['cash 50000', 'stored_value 40000', 'stored_value -12000']);
  expect((await getSaldo(id)).balance_minor).toBe(22_000);
});

test('a member who is named only when the guest pays can pay from their balance', async () => {
  const { shop, draw, add, askForMoney } = await openCounter();
  const member = { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' };
  const { id } = shop.db.insert(customers, member);
  await payAhead(shop, id, 50_000);
  add('Latte', 28_000);
  await askForMoney();
  draw();
  await press('Pelanggan');
  await press(/Budi/);
  await press('Saldo · Rp 50.000', 'radio');
  await screen.findByText(/Sisa saldo Rp 22\.000/);
  await press('Terima pembayaran');
  await screen.findByText('Lunas');
  const sold = shop.db.list(orders, { customer_id: id }).filter(({ kind }) => !kind);
  expect(sold.map(({ grand_total }) => grand_total)).toEqual([28_000]);
});

test('whoever says only at the payment that they are a member reads there what the order has for them', async () => {
  const { shop, draw, add, askForMoney } = await openCounter();
  const names = { internal_name: 'Member hemat', name_localized: { 'id-ID': 'Member hemat' } };
  const terms = { kind: 'percent_off', value: { percent: 10 }, requires_member: true };
  await shop.owner.post('/v1/promotions', { ...names, ...terms });
  await refreshPromotions();
  shop.db.insert(customers, { name: 'Budi', tier: 'reguler', loyalty_points: 0, notes: '' });
  add('Latte', 28_000);
  await askForMoney();
  draw();
  const link = 'Pakai Member hemat?';
  await press('Pelanggan');
  await press(/Budi/);
  await screen.findByRole('button', { name: link });
  // Once money has changed hands the sum is agreed on.
  act(() => changeCart((cart) => ({ ...cart, paidToDate: 5_000 })));
  expect(screen.queryByRole('button', { name: link })).toBeNull();
  act(() => changeCart((cart) => ({ ...cart, paidToDate: 0 })));
  await press('Kartu', 'radio');
  await press('Mesin EDC sudah menyetujui', 'checkbox');
  expect(screen.queryByRole('button', { name: link })).toBeNull();
  await press('Mesin EDC sudah menyetujui', 'checkbox');
  await press(link);
  expect(getOpenSheet()).toEqual({ kind: 'discount' });
  await press(/^Member hemat/);
  await waitFor(() => expect(getCart().promotions).toHaveLength(1));
  await askForMoney();
  await screen.findByRole('button', { name: 'Terima pembayaran' });
  expect(readText(screen.getByRole('dialog'))).toContain('Rp 25.200');
  expect(screen.queryByRole('button', { name: link })).toBeNull();
});

test('points pay a part, the rest goes on account, and the receipt says which points are still to come', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  const methods = ['cash', 'tab'].map((method, at) => ({ method, enabled: true, display_order: at }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  await refreshPaymentMethodsCache(shop.outlet.id);
  await shop.owner.put('/v1/loyalty-programs', { per_idr: 10_000, idr_per_point: 100 });
  await refreshLoyaltyProgram();
  const { id, name } = shop.db.insert(customers, {
    name: 'Budi',
    tier: 'reguler',
    notes: '',
    loyalty_points: 120,
  });
  add('Latte', 28_000);
  changeCart((cart) => ({ ...cart, customer: { id, name, tier: 'reguler' } }));
  await askForMoney();
  draw();
  await press(/^Poin/, 'radio');
  await screen.findByText('120 poin dipakai, sisa 0');
  await press('50%');
  await press(/^Terima Rp/);
  await press(/^Utang/, 'radio');
  await press(/Catat/);
  await press('Lihat struk');
  await screen.findByText('Poin setelah dibayar');
  expect(paid()).toEqual(['loyalty_points 6000', 'tab 22000']);
  expect(shop.db.get(customers, id).loyalty_points).toBe(60);
});

test('a balance that pays a part stays that of its member, while cash leaves open who owes the rest', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  const methods = ['cash', 'tab'].map((method, at) => ({ method, enabled: true, display_order: at }));
  shop.db.insert(paymentMethods, { id: shop.outlet.id, methods });
  await refreshPaymentMethodsCache(shop.outlet.id);
  const { id, name } = shop.db.insert(customers, {
    name: 'Budi',
    tier: 'reguler',
    notes: '',
    loyalty_points: 0,
  });
  await payAhead(shop, id, 20_000);
  add('Latte', 28_000);
  changeCart((cart) => ({ ...cart, customer: { id, name } }));
  await askForMoney();
  draw();
  await press('Beberapa cara', 'radio');
  for (const key of ['1', '000']) await press(key);
  await press(/^Terima Rp/);
  await press(/^Utang/, 'radio');
  await screen.findByRole('button', { name: 'Ganti member' });
  await press(/^Saldo/, 'radio');
  await press(/^Terima Rp/);
  await press(/^Utang/, 'radio');
  await screen.findByRole('button', { name: /^Catat/ });
  expect(screen.queryByRole('button', { name: 'Ganti member' })).toBeNull();

  await press('Tutup pembayaran');
  shop.db.insert(customers, { name: 'Sari', tier: 'reguler', notes: '', loyalty_points: 0 });
  act(() => openSheet({ kind: 'member' }));
  await press(/Sari/);
  await askForMoney();
  await press(/^Utang/, 'radio');
  await press(/^Catat/);
  await waitFor(() => expect(paid()).toEqual(['cash 20000', 'cash 1000', 'tab 27000']));
});

test('a delivery app that lets its guest pay less pays less itself', async () => {
  const { shop, draw, add, paid, askForMoney } = await openCounter();
  const sales_platforms = ['gofood'];
  shop.db.update(outlets, shop.outlet.id, { sales_platforms });
  await saveCachedOutlets([{ ...shop.outlet, sales_platforms }]);
  add('Latte', 28_000);
  const platformOrder = { digits: '12345', appTotal: 25_000 };
  changeCart((cart) => ({ ...cart, orderType: 'takeaway', platform: 'gofood', platformOrder }));
  await askForMoney();
  draw();
  const confirm = await screen.findByTestId('platform-pay-confirm');
  fireEvent.click(confirm);
  fireEvent.click(confirm);
  await waitFor(() => expect(paid()).toEqual(['gofood 25000']));
  expect(shop.db.list(orders)).toMatchObject([
    { sales_platform: 'gofood', platform_order_ref: 'F-12345', discount_total: 3_000 },
  ]);
});

test('guests who have played read when, past what, and the tax on it before they pay', async () => {
  const { draw, askForMoney } = await openCounter();
  const startedAt = Date.parse('2026-12-24T12:00:00Z') / 1000;
  const rentalDetail = {
    startedAt,
    stoppedAt: startedAt + 8_100,
    billedMinutes: 135,
    playedMinutes: 135,
    packageMinutes: 120,
  };
  const time = {
    name: 'Paket 2 jam',
    qty: 1,
    isOpenItem: true,
    lineKind: 'time',
    taxCodeFixed: 'PAJAK_HIBURAN',
  };
  const line = { ...time, taxRateFixed: '10' } as const;
  changeCart((cart) => {
    const first = addLine(cart, { ...line, price: 50_000, rentalDetail }, 'package').cart;
    const past = { ...line, price: 7_500, rentalDetail: { ...rentalDetail, afterPackage: true } };
    const later = addLine(first, past, 'past').cart;
    const off = addLine(
      later,
      { ...line, name: 'Diskon sewa', price: -10_000, lineKind: 'time_adjust' },
      'off',
    );
    return addLine(off.cart, { name: 'Teh', price: 5_000, qty: 1, isOpenItem: true }, 'tea').cart;
  });
  await askForMoney();
  draw();
  await screen.findByText(/lewat paket/);
  expect(readText(screen.getByRole('dialog'))).toMatch(
    /57.250.*lewat paket 15 menit7.500Diskon sewa−10.000Pajak hiburan4.750Pesanan5.000/,
  );
});
