/*
 * Drives the item editor against a test server to show that a pack can be replaced by one of the
 * same name with other contents. The server is shared by the file, while caches and the staff
 * session are reset after each test.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../api/clearCaches';
import { emitStreamSignal } from '../../../api/stream/streamSignals';
import { lockStaff } from '../../../session/staffSession';
import { startTillServer } from '../../../testing/startTillServer';
import { openMenuView, press, stored, type } from '../../menu/menuView.fixture';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

test('a pack whose contents were mistyped is removed and added again', async () => {
  const shop = await openMenuView(server);
  // The item starts with a pack of 100, so the 10 expected at the end can only come from the edit.
  const about = { name_localized: { 'id-ID': 'Amoksisilin' }, kind: 'good', unit_price_minor: 5_000 };
  const packs = { is_inventory_tracked: true, alt_units: [{ label: 'dus', factor: 100 }] };
  await shop.owner.post('/v1/items', { ...about, ...packs, client_event_id: crypto.randomUUID() });
  // The item was posted past the screen, so the signal is what tells the open menu to read the
  // catalog again.
  emitStreamSignal(shop.outlet.id, { kind: 'catalog_changed' });
  await screen.findByRole('button', { name: /^Amoksisilin/ });
  // Tapped at once, it would be taken for the item that stood there before.
  type('Nama, SKU, atau barcode', 'Amoksisilin');
  press(/^Amoksisilin/);
  press('Harga');
  fireEvent.click(await screen.findByRole('button', { name: 'Hapus kemasan dus' }));
  press('Tambah kemasan');
  press('dus');
  press('Lanjut ke isi');
  // The pad takes one key at a time: 1, then 0, makes 10.
  press('1');
  press('0');
  press('Tambah kemasan ini');
  await screen.findByText('10 pcs');
  press('Simpan perubahan');
  // Saving takes a while, so the stored item is asked for until it matches. Comparing the whole
  // list also proves that the old pack is gone.
  await waitFor(async () =>
    expect((await stored(shop, 'Amoksisilin'))[0]!.alt_units).toEqual([{ label: 'dus', factor: 10 }]),
  );
});
