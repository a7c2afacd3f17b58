/*
 * Drives the whole selling screen as a cashier would, by taps and typing, and reads the outcome
 * from the order pane or the cart. Before each test the shared stores for cart, search, category
 * and catalog are set anew and the screen is rendered at tablet width; tests that need a phone or
 * a session unmount it and render their own. Several tests also change a store directly, to stand
 * for what happens elsewhere while the screen is open.
 */
import type { CatalogCategory } from '@meradin/wire/catalog/categories';
import type { ItemVariant, ModifierGroup } from '@meradin/wire/catalog/items';
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { changeCart, getCart, swapCart } from '../cart/cartStore';
import { buildCatalogMaps } from '../catalog/catalogMaps';
import { catalogLoad } from '../catalog/catalogStore';
import { ALL_CATEGORY_LABEL, projectCatalog } from '../catalog/projectCatalog';
import { SessionContext } from '../session/SessionContext';
import type { StaffPinSession } from '../session/types';
import { readText } from '../testing/readText';
import { renderInTill } from '../testing/renderInTill';
import { searchMenu, showCategory } from './menu/sellFilter';
import { aMenuItem } from './menuItem.fixture';
import { SellView } from './SellView';

const category = (id: string, name: string, display_order: number): CatalogCategory => ({
  id,
  name_localized: { 'id-ID': name },
  display_order,
});
const size = (id: string, name: string, unit_price_minor: number): ItemVariant => ({
  id,
  item_id: 'Es Teh',
  name_localized: { 'id-ID': name },
  unit_price_minor,
});
/**
 * Required, with exactly one to pick: a single tap on an option completes the choice, which the
 * Cappuccino test relies on.
 */
const milk: ModifierGroup = {
  id: 'milk',
  name_localized: { 'id-ID': 'Susu' },
  is_required: true,
  selection_min: 1,
  selection_max: 1,
  display_order: 0,
  modifiers: [
    { id: 'oat', name_localized: { 'id-ID': 'Susu oat' }, price_delta_minor: 6_000, display_order: 0 },
    { id: 'cow', name_localized: { 'id-ID': 'Susu sapi' }, price_delta_minor: 0, display_order: 1 },
  ],
};
/**
 * Lower than the latte's own 28,000. The totals below count 28,000 each, so they would also show
 * if this price were applied to an ordinary order.
 */
const takeawayPrice = {
  id: 'p',
  channel: 'takeaway',
  is_active: true,
  mode: 'fixed',
  price_minor: 25_000,
} as const;

/**
 * Each item's id is its name, which is how later tests look one up. Es Teh has sizes and no
 * category, Cappuccino has a choice to make, and Bolu Pandan is out until a year far enough off to
 * stay out.
 */
const maps = buildCatalogMaps(
  [
    aMenuItem('Kafe Latte', 28_000, { category_id: 'coffee', channel_prices: [takeawayPrice] }),
    aMenuItem('Cappuccino', 32_000, { category_id: 'coffee', modifier_groups: [milk] }),
    aMenuItem('Es Teh', 8_000, { variants: [size('s', 'Kecil', 8_000), size('l', 'Besar', 12_000)] }),
    aMenuItem('Donat Gula', 22_500, { category_id: 'cake' }),
    aMenuItem('Bolu Pandan', 20_000, { category_id: 'cake', temp_out_until: '2999-01-01T00:00:00Z' }),
  ],
  [category('coffee', 'Kopi', 0), category('cake', 'Kue', 1)],
);

// The stores live outside the screen and would carry one test's order or search into the next. The
// width is mocked before rendering, so the first layout is already the wide one.
beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  swapCart({});
  searchMenu('');
  showCategory(ALL_CATEGORY_LABEL);
  catalogLoad.set({ status: 'ok', data: projectCatalog(maps, 'id-ID') });
  renderInTill(<SellView />);
});

/**
 * getByRole throws unless exactly one button fits, so the patterns are anchored. The comma after a
 * name picks the menu tile and not a button of the order line.
 */
const tap = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const order = () => readText(screen.getByTestId('order-pane'));

test('taps add up on one line, steps change it, and the total follows', () => {
  // Three lattes at 28,000 make 84,000 on one line; the donut's 22,500 brings the total to
  // 106,500.
  for (const name of [/^Kafe Latte, /, /^Kafe Latte, /, /^Donat Gula, /, /^Kafe Latte, /]) tap(name);
  expect(order()).toContain('84.000');
  expect(order()).toContain('TotalRp 106.500');

  // The second minus belongs to the donut, whose line came second. It held one, so the line goes.
  fireEvent.click(screen.getAllByRole('button', { name: 'Kurangi satu' })[1]!);
  expect(order()).not.toContain('Donat Gula');
  expect(order()).toContain('TotalRp 84.000');
});

test.each([
  [
    'a press too many on the minus',
    () => fireEvent.click(screen.getAllByRole('button', { name: 'Kurangi satu' })[0]!),
  ],
  [
    'a typed 0',
    () => {
      fireEvent.click(screen.getAllByRole('button', { name: /^Ketik jumlah/ })[0]!);
      tap(/^0$/);
      tap(/^Lanjut$/);
    },
  ],
])('%s is taken back, with all that the guest had asked for', (_, leaveNone) => {
  tap(/^Kafe Latte, /);
  tap(/^Donat Gula, /);
  // A note on both lines makes the comparison at the end catch an undo that brings back the item
  // but not what was asked for with it.
  changeCart((cart) => ({ ...cart, order: cart.order.map((line) => ({ ...line, note: 'dihangatkan' })) }));
  const before = getCart().order;
  leaveNone();
  expect(getCart().order).toHaveLength(1);
  tap(/^Urungkan/);
  expect(getCart().order).toEqual(before);
});

test('the only thing to choose adds the item, and its line can be changed later', () => {
  tap(/^Cappuccino, /);
  expect(screen.getByRole('button', { name: /^Tambah Rp/ }).getAttribute('aria-disabled')).toBe('true');
  // No press on the add button follows: the option itself puts the item in the order.
  fireEvent.click(screen.getByRole('radio', { name: /^Susu oat/ }));
  expect(order()).toContain('Susu oat +6.000');

  tap(/^Ubah Cappuccino/);
  fireEvent.click(screen.getByRole('radio', { name: /^Susu sapi/ }));
  // The cow's milk costs nothing extra, so the price falls from 38,000 with oat to the plain
  // 32,000.
  tap(/^Simpan Rp 32.000/);
  expect(order()).toContain('TotalRp 32.000');
});

test('what one guest asked for is a tap away for the next', async () => {
  tap(/^Kafe Latte, /);
  tap(/^Ubah Kafe Latte/);
  fireEvent.change(screen.getByLabelText('Catatan'), { target: { value: 'gula aren' } });
  tap(/^Simpan Rp 28.000/);
  // An empty cart stands for the next guest. The note must be gone from the order, yet be offered
  // as a button when the same item is edited.
  act(() => swapCart({}));
  expect(order()).not.toContain('gula aren');
  tap(/^Kafe Latte, /);
  tap(/^Ubah Kafe Latte/);
  fireEvent.click(await screen.findByRole('button', { name: 'gula aren' }));
  tap(/^Simpan Rp 28.000/);
  expect(order()).toContain('gula aren');
});

test('a line that was removed by mistake comes back to its place', () => {
  // Two donuts and a latte are rung up and the donut line is deleted, which leaves 28,000. The
  // undo brings back 45,000 worth of donuts, ahead of the latte, for 73,000.
  for (const name of [/^Donat Gula, /, /^Donat Gula, /, /^Kafe Latte, /, /^Ubah Donat Gula/, /^Hapus$/])
    tap(name);
  expect(order()).toContain('TotalRp 28.000');
  tap(/^Urungkan/);
  expect(order()).toMatch(/Donat Gula.*Kafe Latte.*TotalRp 73.000/);
});

test('of several sizes the tapped one is added', () => {
  tap(/^Es Teh, /);
  tap(/^Besar/);
  expect(order()).toContain('Es Teh — Besar');
  expect(order()).toContain('TotalRp 12.000');
});

test('a dish that ran out since says so in the order, and no more are ordered than the guest has', async () => {
  tap(/^Donat Gula, /);
  const item = { ...maps.itemsById.get('Donat Gula')!, temp_out_until: '2999-01-01T00:00:00Z' };
  // The catalog is rebuilt with the donut out of stock while one is already in the order. That one
  // stays and is marked, and the plus is refused, so the total remains 22,500.
  const rest = [...maps.itemsById.values()].filter(({ id }) => id !== item.id);
  const now = buildCatalogMaps([...rest, item], [...maps.categoriesById.values()]);
  act(() => catalogLoad.set({ status: 'ok', data: projectCatalog(now, 'id-ID') }));
  expect(order()).toMatch(/Donat GulaHabis/);
  fireEvent.click(screen.getByRole('button', { name: 'Tambah satu' }));
  expect(await screen.findByText('Donat Gula sedang habis')).toBeTruthy();
  expect(order()).toContain('TotalRp 22.500');
});

test('what is sold out stays in its place and says so', () => {
  tap(/^Bolu Pandan.*Habis/);
  expect(screen.getByText(/^Bolu Pandan habis, dijual lagi /)).toBeTruthy();
  expect(order()).toContain('TotalRp 0');
});

test('what can’t be sold now is found in one place', () => {
  tap(/^Habis 1$/);
  // A tile's label holds its price after a comma, so this collects all the tiles on show and
  // proves that no other is left.
  expect(screen.getAllByRole('button', { name: /, Rp / }).map((tile) => tile.textContent)).toEqual([
    expect.stringMatching(/^Bolu Pandan/),
  ]);
});

test('a search and a category leave the tiles that fit both', () => {
  tap(/^Kue$/);
  // Spaces and capitals must not matter to the search, and the message at the end quotes it
  // trimmed but in the case it was typed.
  fireEvent.change(screen.getByRole('searchbox'), { target: { value: ' DONAT ' } });
  expect(screen.queryByRole('button', { name: /^Bolu Pandan/ })).toBeNull();
  tap(/^Donat Gula, /);
  // The search outlives both the tap on a tile and the change of category. No coffee fits it, so
  // nothing is left.
  tap(/^Kopi$/);
  expect(screen.getByText('Tidak ada menu dengan “DONAT”')).toBeTruthy();
});

test('Enter adds the only tile that a search leaves', () => {
  const search = (value: string) => {
    fireEvent.change(screen.getByRole('searchbox'), { target: { value } });
    fireEvent.keyDown(screen.getByRole('searchbox'), { key: 'Enter' });
  };
  // The letter fits several items, so Enter has no single tile to add and the order stays empty.
  search('a');
  expect(order()).toContain('TotalRp 0');
  search('donat');
  expect(order()).toContain('Donat Gula');
  expect(screen.getByRole('searchbox')).toHaveProperty('value', '');
});

test('a cleared order can be taken back, but not into the next one', () => {
  tap(/^Kafe Latte, /);
  tap(/^Kosongkan/);
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 28.000');

  tap(/^Kosongkan/);
  tap(/^Donat Gula, /);
  // The undo is still on offer after the next order has begun, but pressing it must change
  // nothing: 22,500 is the donut alone, without the latte's 28,000.
  tap(/^Urungkan/);
  expect(order()).toContain('TotalRp 22.500');
});

test('a menu that is still on its way is not called empty', () => {
  // Loading and failure each have their own words. The bare getBy calls are checks too, as they
  // throw when nothing fits.
  act(() => catalogLoad.set({ status: 'loading' }));
  expect(screen.queryByText('Belum ada menu di sini')).toBeNull();
  screen.getByLabelText('Sedang memuat');
  act(() => catalogLoad.set({ status: 'failed', error: new Error('api: 500') }));
  screen.getByText('Data belum bisa dimuat.');
});

test('a phone leads to a bill of which everything was cancelled: there may be money to give back', () => {
  // The tablet screen from beforeEach has to go first, or its order pane would be found beside the
  // phone's.
  cleanup();
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 390, height: 844, scale: 1, fontScale: 1 });
  renderInTill(<SellView />);
  expect(screen.queryByText('Lihat pesanan')).toBeNull();
  // There are no lines, only a bill with money paid on it, and that alone must bring up the way to
  // the order.
  act(() => swapCart({ orderId: 'bill', paidToDate: 20_000 }));
  fireEvent.click(screen.getByText('Lihat pesanan'));
  expect(order()).toContain('Sudah dibayar Rp 20.000');
});

test('the button of a bill that was paid ahead says what goes back, or that nothing is left to pay', () => {
  cleanup();
  const session = {
    staffId: 'rani',
    staffName: 'Rani',
    role: 'Kasir',
    roleKey: 'cashier',
  } as StaffPinSession;
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <SellView />
    </SessionContext>,
  );
  tap(/^Kafe Latte, /);
  const cash = {
    id: 'ahead',
    method: 'cash',
    amount: 42_500,
    refunded: 0,
    processed_at: '2026-01-01T00:00:00.000Z',
  };
  const paidAhead = { open_debt_amount: 0, payments: [cash] };
  // The order is worth 28,000. With 42,500 paid, 14,500 goes back; with 28,000 nothing is left to
  // pay; with 8,000 there is 20,000 to pay. Only paidToDate changes between the steps.
  act(() => changeCart((cart) => ({ ...cart, orderId: 'bill', baseline: 1, paidToDate: 42_500, paidAhead })));
  screen.getByRole('button', { name: 'Kembalikan uang Rp 14.500' });
  act(() => changeCart((cart) => ({ ...cart, paidToDate: 28_000 })));
  screen.getByRole('button', { name: 'Selesaikan' });
  act(() => changeCart((cart) => ({ ...cart, paidToDate: 8_000 })));
  screen.getByRole('button', { name: 'Bayar Rp 20.000' });
});
