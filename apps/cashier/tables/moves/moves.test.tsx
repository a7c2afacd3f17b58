import { fireEvent, screen, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { beforeEach, expect, test } from 'vitest';
import { orders } from '../../../server/src/bills/rows';
import { aLine, anOrder } from '../../../server/src/testing/bills';
import { fetchActiveTabs } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { setTableReservation } from '../../api/tables/tables';
import { resumeTab } from '../../bills/resumeTab';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { aCartLine } from '../../order/cartLine.fixture';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { openView } from '../../shell/currentView';
import { loadParkedOrders } from '../../submit/parkedOrders';
import { tellReductions } from '../../submit/reductions';
import { renderInTill } from '../../testing/renderInTill';
import '../../screens/placeActions';
import { startTillServer } from '../../testing/startTillServer';
import { TableSheet } from '../../till/place/TableSheet';
import { useFollowedBill } from '../../till/rounds/useFollowedBill';
import { TablesView } from '../board/TablesView';

const server = await startTillServer();
beforeEach(() => {
  swapCart({});
  openView('meja');
});

/** Tables 1 to 3; each guest sits at the table named. */
async function openCafe(guests: Record<string, number>) {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.outlet]);
  await signInWith(person, '1234');
  const tables: string[] = [];
  for (const code of ['1', '2', '3'])
    tables.push((await shop.owner.post('/v1/tables', { outlet_id: shop.outlet.id, code })).body.id);
  for (const [customer_name, at] of Object.entries(guests))
    await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { table_id: tables[at - 1], customer_name }));
  const bills = await fetchActiveTabs(shop.outlet.id);
  const onServer = async () => {
    const { body } = await shop.owner.get(`/v1/orders/active?outlet_id=${shop.outlet.id}`);
    return body.orders.map(
      (bill: { customer_name: string; table_code: string; lines: unknown[] }) =>
        `${bill.customer_name} at ${bill.table_code}: ${bill.lines.length}`,
    );
  };
  return { shop, tables, onServer, billOf: (name: string) => bills.find((b) => b.customer_name === name)! };
}
const renderAsCashier = (part: ReactNode) =>
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      {part}
    </SessionContext>,
  );
const press = async (name: RegExp | string) => fireEvent.click(await screen.findByRole('button', { name }));

const Follow = () => {
  useFollowedBill();
  return null;
};

test('guests move to a free table, and back when it was the wrong one', async () => {
  const { onServer } = await openCafe({ Budi: 2 });
  renderAsCashier(<TablesView />);
  await press('Lainnya untuk meja 2');
  await press('Pindah meja');
  await press('Meja 1');
  await screen.findByText('Sekarang di meja 1');
  expect(await onServer()).toEqual(['Budi at 1: 1']);
  await press('Urungkan');
  await waitFor(async () => expect(await onServer()).toEqual(['Budi at 2: 1']));
});

test.each(['clean', 'dirty'])('a %s table that is kept for somebody is a question first', async (status) => {
  const { shop, tables, onServer } = await openCafe({ Budi: 2 });
  await shop.owner.patch(`/v1/tables/${tables[0]}/cleaning`, { status });
  await setTableReservation(tables[0]!, {
    reservedAt: new Date().toISOString(),
    reservedForName: 'Ibu Rina',
  });
  renderAsCashier(<TablesView />);
  await press('Lainnya untuk meja 2');
  await press('Pindah meja');
  await press('Meja 1');
  await screen.findByText('Meja 1 sudah dipesan');
  expect(await onServer()).toEqual(['Budi at 2: 1']);
  await press('Tetap pindah ke sini');
  await screen.findByText('Sekarang di meja 1');
  expect(await onServer()).toEqual(['Budi at 1: 1']);
});

test('guests who join others share their bill, with what they have not sent yet', async () => {
  const { shop, billOf, onServer } = await openCafe({ Budi: 1, Citra: 2 });
  resumeTab(billOf('Citra'));
  changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ name: 'Teh' })] }));
  renderAsCashier(
    <>
      <Follow />
      <TableSheet onChosen={() => {}} />
    </>,
  );
  await press(/^Meja 1, /);
  await press(/Budi/);
  await screen.findByText('Meja 2 · Citra masuk ke bon Meja 1 · Budi');
  expect(await onServer()).toEqual(['Budi at 1: 2']);
  expect(getCart()).toMatchObject({ orderId: billOf('Budi').id, baseline: 2, table: { code: '1' } });
  expect(getCart().order.map(({ name }) => name)).toEqual(['Latte', 'Latte', 'Teh']);
  expect(loadParkedOrders(shop.outlet.id)).toEqual([]);
});

test('the wrong bill was joined, and goes back to its table with what it had brought', async () => {
  const { shop, billOf, onServer } = await openCafe({ Budi: 1, Citra: 2 });
  const more = { client_event_id: crypto.randomUUID(), lines: [aLine({ open_name: 'Teh' })] };
  renderAsCashier(<TablesView />);
  await press('Lainnya untuk meja 1');
  await press('Gabung bon');
  fireEvent.click(await screen.findByRole('checkbox', { name: /Citra/ }));
  await screen.findByText('Meja asalnya jadi kosong');
  await press('Gabungkan 1 bon');
  await waitFor(async () => expect(await onServer()).toEqual(['Budi at 1: 2']));
  // Who stays has ordered something meanwhile.
  expect((await shop.owner.post(`/v1/orders/${billOf('Budi').id}/lines`, more)).status).toBe(200);
  await press('Urungkan');
  await waitFor(async () => expect(await onServer()).toEqual(['Budi at 1: 2', 'Citra at 2: 1']));
});

test('guests who join others at a table may keep a bill of their own', async () => {
  const { billOf, onServer } = await openCafe({ Budi: 1, Citra: 2 });
  resumeTab(billOf('Citra'));
  renderAsCashier(<TableSheet onChosen={() => {}} />);
  await press(/^Meja 1, /);
  await press('Tetap bon sendiri');
  await screen.findByText('Sekarang di meja 1');
  expect(await onServer()).toEqual(['Budi at 1: 1', 'Citra at 1: 1']);
});

test('the bills of one table become one, and what was promised to one of them holds', async () => {
  const { billOf, onServer } = await openCafe({ Budi: 2, Citra: 2, Dewi: 3 });
  for (const [guest, amount] of [
    ['Citra', 5_000],
    ['Budi', 2_000],
  ] as const) {
    resumeTab(billOf(guest));
    changeCart((cart) => ({ ...cart, discount: { amount, reason: `Diskon Rp ${amount / 1000}.000` } }));
    await tellReductions(getCart());
    // Put aside when the cashier turns to Budi.
    if (guest === 'Citra')
      changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ name: 'Teh' })] }));
  }
  renderAsCashier(<TablesView />);
  await press(/^2 /);
  await press('Jadikan satu bon');
  expect((await screen.findByRole('checkbox', { name: /Citra/ })).getAttribute('aria-checked')).toBe('true');
  expect(screen.getByRole('checkbox', { name: /Dewi/ }).getAttribute('aria-checked')).toBe('false');
  expect(screen.queryByText('Meja asalnya jadi kosong')).toBeNull();
  await press('Gabungkan 1 bon');
  await waitFor(async () => expect(await onServer()).toEqual(['Budi at 2: 2', 'Dewi at 3: 1']));
  await waitFor(() =>
    expect(getCart()).toMatchObject({ discount: { amount: 7_000, reason: 'Diskon Rp 7.000' } }),
  );
  expect(getCart().order.at(-1)).toMatchObject({ name: 'Teh' });
});

test.each([
  ['goes onto no bill of today', ['Budi'], 'Citra', 'Dewi', ['Budi at 2: 1', 'Citra at 2: 2']],
  ['is put together by whoever ticks it', ['Budi', 'Citra'], 'Budi', null, ['Budi at 2: 2']],
])('what was left open at a table days ago %s', async (_, old, host, ticked, after) => {
  const guests = [...new Set([...old, host, ...(ticked ? [ticked] : [])])];
  const { shop, billOf, onServer } = await openCafe(Object.fromEntries(guests.map((name) => [name, 2])));
  for (const [at, name] of old.entries())
    shop.db.update(orders, billOf(name).id, { opened_at: `2026-01-0${at + 1}T05:00:00.000Z` });
  await fetchActiveTabs(shop.outlet.id);
  renderAsCashier(<TablesView />);
  await press(/^2 /);
  await press('Jadikan satu bon');
  await screen.findByText(`Masuk ke bon Meja 2 · ${host}`);
  const chosen = screen.queryAllByRole('checkbox', { checked: true });
  expect(chosen.map((box) => box.getAttribute('aria-label'))).toEqual(
    ticked ? [expect.stringContaining(ticked)] : [],
  );
  if (!ticked) fireEvent.click(screen.getByRole('checkbox'));
  await press('Gabungkan 1 bon');
  await waitFor(async () => expect(await onServer()).toEqual(after));
});

test('when another till puts the bill onto a second one, the order before the cashier goes on there', async () => {
  const { shop, billOf } = await openCafe({ Budi: 1, Citra: 2 });
  const [host, own] = [billOf('Budi'), billOf('Citra')];
  resumeTab(own);
  changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ name: 'Teh' })] }));
  renderAsCashier(<Follow />);
  await shop.owner.post(`/v1/orders/${host.id}/absorb`, {
    client_event_id: crypto.randomUUID(),
    source_order_id: own.id,
  });
  await fetchActiveTabs(shop.outlet.id);
  await screen.findByText('Kasir lain menggabungkan bon ini ke Meja 1 · Budi');
  expect(getCart()).toMatchObject({ orderId: host.id, baseline: 2, table: { code: '1' } });
  expect(getCart().order.map(({ name }) => name)).toEqual(['Latte', 'Latte', 'Teh']);
});
