/*
 * Runs the sheet inside the menu view against a test server, and checks what the server has stored
 * as well as what the screen says. The tests share one server and go through lost answers,
 * repeated names, codes for listed or deleted goods, and day passes.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { clearAllCaches } from '../../api/clearCaches';
import { lockStaff } from '../../session/staffSession';
import { startTillServer } from '../../testing/startTillServer';
import { refreshCatalogCache } from '../catalogStore';
import { enter, openMenuView, press, stored, type } from '../menu/menuView.fixture';
import { getCatalog } from '../useCatalog';
import { QuickItemSheet } from './QuickItemSheet';

const server = await startTillServer();
// The form is a module store that a cache wipe starts anew; without one, what a test has typed
// could reach the next.
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const names = (name: string) => ({ name_localized: { 'id-ID': name } });

test('what was scanned is on sale after a name and a price, and once although the answer got lost', async () => {
  const onCreated = vi.fn();
  const sheet = <QuickItemSheet barcode="8991234567890" onClose={() => {}} onCreated={onCreated} />;
  const shop = await openMenuView(server, sheet, 'Harga jual');
  type('Nama', 'Teh Botol');
  enter('Harga jual', '5', '000');
  // Only the first POST loses its answer, so the resend gets through.
  server.fail(/items$/, { dropAnswer: true }, { times: 1, method: 'POST' });
  press('Tambah');
  // Waits until the first attempt is over, as the button is busy until then.
  fireEvent.click(await screen.findByRole('button', { name: 'Kirim lagi', busy: false }));
  await screen.findByText(/^Teh Botol siap dijual/);
  // An array has to match in length, too, so this also proves that the resend made no second item.
  expect(await stored(shop, 'Teh Botol')).toMatchObject([
    { kind: 'good', barcode: '8991234567890', unit_price_minor: 5_000, is_inventory_tracked: true },
  ]);
  expect(onCreated).toHaveBeenCalledTimes(1);

  // Namesakes are looked up in the till's own list, so the item has to arrive there before its
  // name is typed again.
  await waitFor(() => expect(getCatalog().items).toContainEqual(expect.objectContaining(names('Teh Botol'))));
  type('Nama', 'teh  botol');
  enter('Harga jual', '6', '000');
  press('Tambah');
  await screen.findByText(/^Nama ini sudah ada: Teh Botol/);
  press('Tetap tambah');
  // Testing Library folds runs of spaces in the text it matches, so one space fits the two that
  // were typed.
  await screen.findByText(/^teh botol siap dijual/);
});

test('the code of listed goods that had none goes to them, and makes no second item', async () => {
  const onListed = vi.fn();
  const sheet = <QuickItemSheet barcode="8991234567891" onClose={() => {}} onListed={onListed} />;
  const shop = await openMenuView(server, sheet, 'Harga jual');
  await waitFor(() => expect(getCatalog().items.length).toBeGreaterThan(0));
  // Four letters, above the minimum of three, and part of "Bolu Pandan", which is enough for an
  // offer.
  type('Nama', 'bolu');
  fireEvent.click(await screen.findByRole('button', { name: /^Bolu Pandan/ }));
  await waitFor(() => expect(onListed).toHaveBeenCalledTimes(1));
  expect(await stored(shop, 'Bolu Pandan')).toMatchObject([{ barcode: '8991234567891' }]);
  fireEvent.click(await screen.findByRole('button', { name: 'Urungkan' }));
  await screen.findByText(/^Barcode dilepas lagi dari Bolu Pandan/);
  // Missing or null both count as having no code.
  expect((await stored(shop, 'Bolu Pandan'))[0]?.barcode ?? null).toBeNull();
});

test('whoever scans goods that were deleted brings them back, and makes no second ones', async () => {
  const onListed = vi.fn();
  const barcode = '8991234567892';
  const sheet = <QuickItemSheet barcode={barcode} onClose={() => {}} onListed={onListed} />;
  const shop = await openMenuView(server, sheet, 'Harga jual');
  const [cake] = await stored(shop, 'Bolu Pandan');
  // Done by the owner directly on the server, so the till learns of it only through the refresh
  // below.
  await shop.owner.patch(`/v1/items/${cake!.id}`, { barcode });
  await shop.owner.post(`/v1/items/${cake!.id}/archive`, {});
  await refreshCatalogCache();
  fireEvent.click(await screen.findByRole('button', { name: /^Kembalikan Bolu Pandan/ }));
  await waitFor(() => expect(onListed).toHaveBeenCalledTimes(1));
  const [back, ...others] = await stored(shop, 'Bolu Pandan');
  // No others means that the old item came back and no new one was made.
  expect([back?.archived_at ?? null, others]).toEqual([null, []]);
});

test('a day pass that is made at the door opens it for one day', async () => {
  const onCreated = vi.fn();
  const sheet = <QuickItemSheet name="Harian" isDayPass onClose={() => {}} onCreated={onCreated} />;
  const shop = await openMenuView(server, sheet, 'Harga jual');
  // The keys add up to "40000", stored as 40_000.
  enter('Harga jual', '4', '0', '000');
  press('Tambah');
  await waitFor(() => expect(onCreated).toHaveBeenCalledTimes(1));
  const member = { duration_unit: 'days', duration_value: 1, day_pass: true };
  expect(await stored(shop, 'Harian')).toMatchObject([{ kind: 'member', unit_price_minor: 40_000, member }]);
});
