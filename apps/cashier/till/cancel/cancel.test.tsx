/*
 * Cancels lines in the sell view against a test server with its own database, so that the till,
 * the permissions and the stored rows are checked together. `openBill` sets up a shop, an order of
 * three lattes and a signed-in person, and loads the bill into the cart. The tests then press
 * buttons by name and compare the pane with the rows on the server. Where a test changes rows
 * directly, it has to fetch the tabs and resume the bill again, because the till works from its
 * own copy.
 */
import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type OrderRow, orderItems, orders } from '../../../server/src/bills/rows';
import { addItem } from '../../../server/src/catalog/itemRows';
import { aLine, anOrder } from '../../../server/src/testing/bills';
import { fetchActiveTabs, findActiveTab } from '../../api/bills/tabsCache';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { resumeTab } from '../../bills/resumeTab';
import { getCart } from '../../cart/cartStore';
import { refreshCatalogCache } from '../../catalog/catalogStore';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession, lockStaff } from '../../session/staffSession';
import { useSettingsPanel } from '../../shell/settingsPanel';
import { UsersPanel } from '../../team/UsersPanel';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SellView } from '../SellView';

/**
 * One server for all tests here; each test opens its own shop on it.
 */
const server = await startTillServer();
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
});
// The staff session outlives the rendered view, so it has to be ended before the next test signs
// somebody in.
afterEach(lockStaff);

/**
 * Waits for the button to appear, since many of them come only after an answer from the server.
 */
const press = async (name: string | RegExp) => fireEvent.click(await screen.findByRole('button', { name }));
const pane = () => readText(screen.getByTestId('order-pane'));

/** Three lattes at the kitchen, and their bill before a cashier. */
async function openBill(
  role: 'cashier' | 'manager' | 'owner' = 'cashier',
  isCooked = false,
  row: Partial<Pick<OrderRow, 'source' | 'fulfillment_type'>> = {},
) {
  const { shop, person } = await openShop(server, { uses_kds: isCooked });
  await saveCachedOutlets([shop.outlet]);
  // Maya exists even when a cashier signs in: she is the manager who can approve.
  const { user: maya } = await shop.staff(role === 'owner' ? role : 'manager', { display_name: 'Maya' });
  await shop.owner.post('/v1/orders', anOrder(shop.outlet.id, { lines: [aLine({ quantity: 3 })] }));
  // Marks the lattes as cooked before the bill is fetched, so the till sees them as ready from the
  // start.
  if (isCooked)
    for (const { id } of shop.db.list(orderItems)) shop.db.update(orderItems, id, { kitchen_state: 'ready' });
  const manager = { ...person, id: maya.id, userId: maya.id, name: 'Maya' };
  await signInWith(role === 'cashier' ? person : manager, '1234');
  // Has to come before the fetch below, or the till would show the order without these changes.
  shop.db.update(orders, shop.db.list(orders)[0]!.id, row);
  const [bill] = await fetchActiveTabs(shop.outlet.id);
  resumeTab(bill!);
  const session = { session: getStaffSession()!, signOutForKitchen: async () => {} };
  renderInTill(
    <SessionContext value={session}>
      <SellView />
    </SessionContext>,
  );
  return shop;
}

test('a cancel for which the owner wants a manager since a moment ago ends with their PIN', async () => {
  const shop = await openBill();
  // Changed only after the cashier has signed in and opened the bill, so the till starts the
  // cancel by the earlier rule and learns of the PIN from the refusal.
  await shop.owner.patch('/v1/role-permissions', {
    changes: [{ role: 'cashier', capability: 'sales.line.cancel', mode: 'approval' }],
  });
  await press('Batalkan Latte');
  await press('Salah ketik');
  await press('Batalkan 1');
  await screen.findByText('Latte belum batal: masih perlu PIN');
  // Three at 28,000: the refused attempt has taken nothing off.
  expect(pane()).toContain('84.000');

  // No reason or quantity is entered again, since the sheet comes back with both and opens at the
  // PIN.
  await press('Maya');
  for (const digit of '1234') await press(digit);
  await press('Ya, batalkan');
  await screen.findByText('1 dari 3 Latte dibatalkan. Beri tahu dapur');
  // Two of three are left, 2 × 28,000. The cancelled one stands in a row of its own with quantity
  // 1.
  expect(pane()).toContain('TotalRp 56.000');
  expect(shop.db.list(orderItems, { kitchen_state: 'cancelled' })).toMatchObject([
    { quantity: 1, cancel_reason: 'Salah ketik' },
  ]);
});

test('who cancels a dish that has run out marks it as sold out, where they may', async () => {
  const shop = await openBill('manager');
  const latte = { kind: 'menu_item', name_localized: { 'id-ID': 'Latte' }, unit_price_minor: 28_000 };
  const { id: item_id } = addItem(shop.db, { ...latte, is_sellable: true });
  const [line] = shop.db.list(orderItems);
  // Ties the ordered line to the menu item just added, as only something on the menu can be marked
  // as sold out.
  shop.db.update(orderItems, line!.id, { item_id, is_open_item: false });
  // The item was put straight into the database, so the till's catalog has to be loaded again to
  // know it.
  await act(() => refreshCatalogCache());
  const { id, outlet_id } = shop.db.list(orders)[0]!;
  await fetchActiveTabs(outlet_id);
  act(() => resumeTab(findActiveTab(id)!));
  await press('Batalkan Latte');
  await press('Stok habis');
  await press('Batalkan 1');
  await press('Tandai habis');
  await screen.findByText('Latte ditandai habis');
  await press('Urungkan');
  await screen.findByText('Latte dijual lagi');
});

test('nobody has to stop the kitchen for a part of a dish that others have, too', async () => {
  const shop = await openBill('manager');
  const [latte] = shop.db.list(orderItems);
  // Two rows of 0.5 with the same `dish_id` are the halves of one dish.
  const half = { quantity: 0.5, cut_parts: 2, dish_id: latte!.id };
  shop.db.update(orderItems, latte!.id, half);
  shop.db.insert(orderItems, { ...latte!, ...half, id: crypto.randomUUID() });
  const { id, outlet_id } = shop.db.list(orders)[0]!;
  await fetchActiveTabs(outlet_id);
  act(() => resumeTab(findActiveTab(id)!));
  const giveUp = async () => {
    // Both halves carry the same label, so the first one still on offer is taken. There is no
    // number on the confirm button because a half can't be divided further.
    fireEvent.click((await screen.findAllByRole('button', { name: 'Batalkan Latte — 1/2' }))[0]!);
    await press('Salah ketik');
    await press('Batalkan');
  };
  await giveUp();
  // The other half is still wanted, so there is no word about the kitchen. Once that is cancelled
  // too, the message asks to tell it.
  await screen.findByText('Latte — 1/2 dibatalkan');
  await giveUp();
  await screen.findByText('Latte — 1/2 dibatalkan. Beri tahu dapur');
});

test('an owner who can’t cancel what is cooked is led to where that is decided', async () => {
  await openBill('owner', true);
  await press('Batalkan Latte');
  await screen.findByText(/atur dulu “Membatalkan item yang sudah dibuat” di Tim, Izin/);
  await press('Atur');
  // The button leads to the panel by name; the panel is rendered separately below to show that the
  // setting is found there.
  expect(renderHook(useSettingsPanel).result.current).toBe('users');
  renderInTill(<UsersPanel />);
  await screen.findByRole('button', { name: 'Membatalkan item yang sudah dibuat: Belum diatur' });
});

test('a bill of which everything was cancelled frees its table, and the till goes on as before a web order', async () => {
  const shop = await openBill('manager', false, { source: 'site', fulfillment_type: 'takeaway' });
  // Taken over from the web order, to compare with the order type after the bill is closed.
  expect(getCart().orderType).toBe('takeaway');
  await press('Kurangi satu');
  // Offered because the line has more than 2; it sets the quantity to all three at once.
  await press('Semua 3');
  await press('Lainnya');
  // The spaces around the text are there on purpose: the stored reason further down has none.
  fireEvent.change(await screen.findByLabelText('Alasan lain'), { target: { value: ' Tamu pulang ' } });
  await press('Batalkan 3');
  await screen.findByText('Latte dibatalkan. Beri tahu dapur');
  // The cancelled amount is 3 × 28,000, and the bill stays open until somebody closes it.
  expect(pane()).toContain('Batal84.000');

  await press('Tutup bon kosong');
  await screen.findByText('Bon ditutup');
  expect(shop.db.list(orders)).toMatchObject([{ status: 'voided' }]);
  expect(shop.db.list(orderItems)).toMatchObject([{ cancel_reason: 'Tamu pulang' }]);
  expect(pane()).toContain('Ketuk menu');
  // The takeaway of the web order doesn't carry over to the next guest.
  expect(getCart().orderType).toBe('dinein');
});
