import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { orders } from '../../server/src/bills/rows';
import { anOrder, aSale, openTill } from '../../server/src/testing/bills';
import { openTab, useActiveTabs } from '../api/bills/tabs';
import { fetchActiveTabs, findActiveTab } from '../api/bills/tabsCache';
import { changesSettled } from '../api/bills/tabsUnderWay';
import type { ActiveTab } from '../api/bills/tabsView';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { onOrderStreamSignal } from '../api/stream/streamSignals';
import { changeCart, getCart, swapCart } from '../cart/cartStore';
import { Press } from '../kit/Press';
import { Text } from '../kit/text/Text';
import { aCartLine } from '../order/cartLine.fixture';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { idsOf, keepMoneyInHand } from '../submit/moneyInHand';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import type { DueBill } from '../till/pay/dueBill';
import { resetCartAfterPay } from '../till/pay/resetCartAfterPay';
import { TableSheet } from '../till/place/TableSheet';
import { useEndedParts } from '../till/rounds/useEndedParts';
import { useFollowedBill } from '../till/rounds/useFollowedBill';
import { closeSheet, openSheet } from '../till/sheets';
import { resumeTab } from './resumeTab';
import { useChangeGuest } from './useChangeGuest';
import { useTabAmountDue } from './useTabAmountDue';

const server = await startTillServer();

const press = async (name: RegExp) => fireEvent.click(await screen.findByRole('button', { name }));

test('at a table with two bills the cashier says which one the order belongs to', async () => {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  const { body: table } = await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '5' });
  for (const customer_name of ['Budi', 'Citra'])
    await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { table_id: table.id, customer_name }));
  const bills = await fetchActiveTabs(shop.outlet.id);

  swapCart({ order: [aCartLine({ name: 'Teh' })] });
  renderInTill(<TableSheet onChosen={() => {}} />);
  await press(/^Meja 5/);
  expect(getCart().orderId).toBeNull();
  await press(/Citra/);
  expect(getCart().orderId).toBe(bills.find((bill) => bill.customer_name === 'Citra')?.id);
  expect(getCart().order.at(-1)).toMatchObject({ name: 'Teh' });
});

const web = { source: 'site' };
const app = { sales_platform: 'gofood' };

test.each([
  ['two from the web', [web, web], 'dinein', 'dinein'],
  ['one from the web, where deliveries were chosen', [web], 'delivery', 'delivery'],
  ['one of a delivery app', [app], 'dinein', 'dinein'],
  ['one that a cashier has taken', [web, app, {}], 'dinein', 'takeaway'],
] as const)('how the next guest is served after bills to take away: %s', async (_, bills, before, next) => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  swapCart({ orderType: before });
  for (const from of bills) {
    const taken = anOrder(shop.outlet.id, { fulfillment_type: 'takeaway' });
    const { body } = await shop.owner.post('/v1/orders', taken);
    shop.db.update(orders, body.order_id, from);
    await fetchActiveTabs(shop.outlet.id);
    resumeTab(findActiveTab(body.order_id)!);
    expect(getCart().orderType).toBe('takeaway');
  }
  resetCartAfterPay(getCart());
  expect(getCart()).toMatchObject({ orderId: null, orderType: next });
});

const Bills = ({ outletId }: { outletId: string }) => <Text>{`${useActiveTabs(outletId)?.length} bon`}</Text>;

test('open bills are read again for a new one, and not for each sale of another till', async () => {
  const { shop } = await openShop(server);
  const { id: outletId } = shop.outlet;
  const heard: string[] = [];
  const stop = onOrderStreamSignal((_outlet, { kind }) => heard.push(kind));
  const asked = vi.spyOn(globalThis, 'fetch');
  const reads = () => asked.mock.calls.filter(([url]) => String(url).includes('/orders/active')).length;
  renderInTill(<Bills outletId={outletId} />);
  await screen.findByText('0 bon');
  await vi.waitFor(() => expect(heard).toContain('connected'));
  // News that come this soon after the first reading would wait for the next.
  await new Promise((done) => setTimeout(done, 600));
  const before = reads();
  await (await openTill(shop)).post('/v1/sales', aSale(outletId));
  await vi.waitFor(() => expect(heard).toContain('order_changed'));
  expect(reads()).toBe(before);
  await shop.owner.post('/v1/orders', anOrder(outletId));
  await screen.findByText('1 bon');
  stop();
});

const Follow = () => {
  useFollowedBill();
  useEndedParts();
  return null;
};

test('who is about to take a payment hears that another till changed whose bill it is', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  const { body: bill } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id));
  const [tab] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(tab!);
  openSheet({ kind: 'pay', bill: {} as DueBill });
  renderInTill(<Follow />);
  const { body: citra } = await shop.owner.post('/v1/customers', { name: 'Citra', phone: '081234567890' });
  for (const [customer_id, notice] of [
    [citra.id, 'Bon ini sekarang atas nama Citra'],
    [null, 'Member dilepas dari bon ini di kasir lain'],
  ]) {
    await shop.owner.patch(`/v1/orders/${bill.order_id}/customer`, { customer_id });
    await fetchActiveTabs(shop.outlet.id);
    await screen.findByText(notice);
    expect(getCart().customer?.id ?? null).toBe(customer_id);
  }
  closeSheet();
});

function WithMember({ id }: { id: string }) {
  const changeGuest = useChangeGuest();
  return <Press label="Pilih Citra" onPress={() => changeGuest({ customer: { id, name: 'Citra' } })} />;
}

test('a member who is chosen for a bill that still waits in the queue isn’t taken for news of another till', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await fetchActiveTabs(shop.outlet.id);
  const { body: citra } = await shop.owner.post('/v1/customers', { name: 'Citra', phone: '081234567890' });
  server.fail(/orders/, { status: 503 });
  const { order_id } = await openTab(anOrder(shop.outlet.id));
  resumeTab(findActiveTab(order_id)!);
  openSheet({ kind: 'pay', bill: {} as DueBill });
  renderInTill(
    <>
      <Follow />
      <WithMember id={citra.id} />
    </>,
  );
  await press(/Pilih Citra/);
  await changesSettled(order_id);
  expect(findActiveTab(order_id)?.customer_id).toBe(citra.id);
  expect(getCart().customer?.id).toBe(citra.id);
  expect(screen.queryByText(/di kasir lain|atas nama/)).toBeNull();
  closeSheet();
});

test.each([
  ['closed', undefined, /^Bon ini sudah dibayar di kasir lain$/],
  ['voided', undefined, /^Bon ini sudah dibatalkan, belum dibayar$/],
  ['voided', 'Teh', /^Bon ini sudah dibatalkan, belum dibayar. Yang baru/],
  ['merged', 'Teh', /^Kasir lain menggabungkan bon ini ke Meja 5/],
] as const)(
  'a bill that another till has %s meanwhile, with %s to send: the cashier reads what became of it',
  async (status, name, told) => {
    const { shop } = await openShop(server);
    await saveCachedOutlets([shop.outlet]);
    const { body: table } = await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '5' });
    const { body: of } = await shop.owner.post('/v1/orders', anOrder(shop.outlet.id));
    await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { table_id: table.id }));
    const tabs = await fetchActiveTabs(shop.outlet.id);
    const others = tabs.find(({ table_id }) => table_id)!;
    resumeTab(tabs.find(({ id }) => id === of.order_id)!);
    if (name) changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ name })] }));
    renderInTill(<Follow />);
    shop.db.update(orders, of.order_id, { status, ...(status === 'merged' && { merged_into: others.id }) });
    await fetchActiveTabs(shop.outlet.id);
    await screen.findByText(told);
    expect(getCart().orderId).toBe(status === 'merged' ? others.id : null);
    expect(getCart().order.some((line) => line.name === name)).toBe(name !== undefined);
  },
);

test.each([
  ['Teh', 'Meja 5 goes on with it', '5'],
  [undefined, 'the next guest sits elsewhere', undefined],
])('a bill is paid elsewhere while %s is still to be sent: %s', async (name, _then, code) => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  const { body: table } = await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code: '5' });
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { table_id: table.id }));
  const [tab] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(tab!);
  if (name) changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ name })] }));
  // A part of it was paid here before.
  const parts = [{ method: 'edc_card', amount: 30_000 }];
  keepMoneyInHand(idsOf(getCart()), { parts });
  renderInTill(<Follow />);
  shop.db.update(orders, tab!.id, { status: 'closed' });
  await fetchActiveTabs(shop.outlet.id);
  await screen.findByText(/^Bon ini sudah dibayar di kasir lain.*Kembalikan Rp 30.000/);
  const { order, orderId, table: place } = getCart();
  expect([order.map((line) => line.name), orderId, place?.code]).toEqual([name ? [name] : [], null, code]);
});

const Due = ({ bill }: { bill: ActiveTab }) => <Text testID="due">{useTabAmountDue()(bill)}</Text>;

test('a bill of which a part was paid here asks for the rest, and is told of when it ends while the cashier serves others', async () => {
  const { shop } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  const customer_name = 'Eko';
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { customer_name }));
  const [tab] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(tab!);
  const ids = idsOf(getCart());
  swapCart({ order: [aCartLine({ name: 'Teh' })] });
  renderInTill(
    <>
      <Follow />
      <Due bill={tab!} />
    </>,
  );
  const due = () => Number(screen.getByTestId('due').textContent);
  const before = due();
  act(() => keepMoneyInHand(ids, { parts: [{ method: 'edc_card', amount: 20_000 }] }));
  expect(due()).toBe(before - 20_000);
  shop.db.update(orders, tab!.id, { status: 'closed' });
  await fetchActiveTabs(shop.outlet.id);
  await screen.findByText(/Eko.* sudah ditutup. Kembalikan Rp 20.000/);
  expect(getCart().order).toHaveLength(1);
});
