/*
 * Follows one package through the real view against a test server: it is created empty, given a
 * choice whose request fails, and completed once the server answers again. Then a part is taken
 * out and put back, and the package is taken off sale. The steps build on each other, so their
 * order matters. What the screen shows and what the server has stored are checked separately, as
 * the screen runs ahead while requests wait in the queue.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../api/clearCaches';
import { drain } from '../../api/outbox/drain';
import { getLists } from '../../api/outbox/queue/lists';
import { lockStaff } from '../../session/staffSession';
import { startTillServer } from '../../testing/startTillServer';
import { enter, openMenuView, press, stored, type } from '../menu/menuView.fixture';
import { getCatalog } from '../useCatalog';
import { BundlesView } from './BundlesView';

/**
 * Started once and shared; the caches and the staff session are reset after each test.
 */
const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const tick = (name: RegExp) => fireEvent.click(screen.getByRole('checkbox', { name }));

test('a package is made, filled without a connection, and sold once it is complete', async () => {
  const shop = await openMenuView(server, <BundlesView />, 'Tambah paket');
  // Reads what the server has stored, reduced to name, least pick and surcharges, so the checks
  // don't depend on ids.
  const slots = async () =>
    (await stored(shop, 'Paket Pagi'))[0]?.bundle_slots?.map(({ name, min_pick, options }) => [
      name,
      min_pick,
      options.map(({ upcharge_minor }) => upcharge_minor),
    ]);
  // A product carries cantFill only when it is true and lacks it otherwise, hence the comparison
  // with true.
  const canSell = () => getCatalog().products.find(({ name }) => name === 'Paket Pagi')?.cantFill !== true;

  press('Tambah paket');
  type('Nama', 'Paket Pagi');
  press('Harga');
  enter('Harga jual', '4', '5', '000');
  // What its parts cost is known, and a figure typed here would count nowhere.
  expect(screen.queryByText('Modal per porsi')).toBeNull();
  // The button that opens the form has the same name; the last one on the screen is the one that
  // saves.
  fireEvent.click(screen.getAllByRole('button', { name: 'Tambah paket' }).at(-1)!);
  await screen.findByText('Paket ini belum ada isinya');
  // The row's label is the name and the text for what is short, joined by a comma.
  await screen.findByRole('button', { name: 'Paket Pagi, Belum ada isi' });

  const mend = server.fail(/bundle-slots/, { dropAnswer: true });
  press('Tambah pilihan');
  type('Nama pilihan', 'Minuman');
  press('Simpan');
  // The form closes although the request fails.
  await waitFor(() => expect(screen.queryByRole('textbox', { name: 'Nama pilihan' })).toBeNull());
  // It stands there although nobody knows whether the server has it, and what goes into it waits behind it.
  fireEvent.click(await screen.findByRole('button', { name: 'Tambah isi Minuman' }));
  tick(/^Cappuccino$/);
  tick(/^Kafe Latte — Besar$/);
  enter('Biaya tambahan', '6', '000');
  press('Tambah 2 isi, Pelanggan pilih 1 dari yang dicentang');
  await waitFor(() => expect(screen.queryByRole('checkbox')).toBeNull());
  await screen.findByRole('button', { name: /^Kafe Latte — Besar, \+6.000/ });

  mend();
  // Drained again at each attempt until nothing waits: the parts can go only after their choice.
  await waitFor(async () => {
    await drain();
    expect(getLists().queue).toEqual([]);
  });
  // Exactly one choice may be stored, however often it was sent. The one surcharge of 6,000 went
  // to both ticked parts.
  expect(await slots()).toEqual([['Minuman', 1, [6_000, 6_000]]]);
  await waitFor(() => expect(canSell()).toBe(true));

  press(/^Cappuccino, /);
  press('Keluarkan');
  await waitFor(async () => expect(await slots()).toEqual([['Minuman', 1, [6_000]]]));
  // Undo must bring the part back with its surcharge, not just its name.
  fireEvent.click(await screen.findByRole('button', { name: /^Urungkan/ }));
  await waitFor(async () => expect(await slots()).toEqual([['Minuman', 1, [6_000, 6_000]]]));

  fireEvent.click(screen.getByRole('switch', { name: 'Jual Paket Pagi' }));
  await waitFor(async () => expect((await stored(shop, 'Paket Pagi'))[0]?.is_sellable).toBe(false));
});
