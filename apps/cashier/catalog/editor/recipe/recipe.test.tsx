import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import { clearAllCaches } from '../../../api/clearCaches';
import { lockStaff } from '../../../session/staffSession';
import { startTillServer } from '../../../testing/startTillServer';
import { enter, openMenuView, press, stored } from '../../menu/menuView.fixture';

const server = await startTillServer();
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const key = (...keys: string[]) => {
  for (const each of keys) press(each);
};

test('a recipe is filled with what nobody had yet, though the answer got lost, and says what a portion costs', async () => {
  const shop = await openMenuView(server);
  press(/^Kopi Tubruk/);
  press('Resep');
  await screen.findByText('Belum ada resep');
  press('Tambah bahan');
  fireEvent.change(screen.getByLabelText('Cari bahan'), { target: { value: 'Biji kopi' } });
  fireEvent.click(await screen.findByRole('button', { name: 'Buat “Biji kopi”' }));
  enter('Harga beli per kg', '1', '8', '0', '000');

  server.fail('/v1/items', { dropAnswer: true }, { times: 1, method: 'POST' });
  press('Lanjut ke jumlah');
  await screen.findByText(/Belum ada jawaban dari server/);
  fireEvent.click(await screen.findByRole('button', { name: 'Kirim lagi', busy: false }));
  await screen.findByRole('button', { name: 'Tambah ke resep' });
  key('1', '2');
  expect(screen.getByText('Rp 2.160 · Rp 180 per g')).toBeTruthy();
  press('Tambah ke resep');
  await screen.findByText('Modal per porsi');
  expect(await stored(shop, 'Biji kopi')).toHaveLength(1);

  // The next one is measured in another unit, and taken out by mistake.
  press('Biji kopi, 12 g');
  press('ons');
  key('1');
  press('Terpakai 100%');
  // A comma without decimals.
  key('9', '5', 'Koma');
  press('Pakai persen ini');
  press('Simpan');
  fireEvent.click(await screen.findByRole('button', { name: 'Biji kopi, 1 ons' }));
  screen.getByRole('button', { name: 'Terpakai 95%' });
  press('Keluarkan');
  fireEvent.click(await screen.findByRole('button', { name: 'Urungkan' }));
  await waitFor(() => expect(screen.getByRole('button', { name: 'Biji kopi, 1 ons' })).toBeTruthy());

  // Nobody counts cups of coffee, so nothing would leave the stock.
  const made = () => screen.getByRole('button', { name: 'Kurangi yang jadi' });
  await waitFor(() => expect(made()).toHaveProperty('disabled', false));
  fireEvent.click(made());
  await screen.findByText(/^Bahan di atas tidak berkurang/);

  // Whoever makes it anew without a look at what there is.
  press('Tambah bahan');
  fireEvent.click(await screen.findByRole('button', { name: 'Bahan baru' }));
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama bahan' }), { target: { value: 'biji  KOPI' } });
  await screen.findByText('Nama ini sudah ada: Biji kopi');
});

test('flour bought by the kilogram is measured in kilograms, and comes back with its price once it was removed', async () => {
  const shop = await openMenuView(server);
  press(/^Kopi Tubruk/);
  press('Resep');
  await screen.findByText('Belum ada resep');
  press('Tambah bahan');
  fireEvent.change(screen.getByLabelText('Cari bahan'), { target: { value: 'Tepung' } });
  fireEvent.click(await screen.findByRole('button', { name: 'Buat “Tepung”' }));
  press('kg');
  enter('Harga beli per kg', '1', '4', '000');
  press('Lanjut ke jumlah');
  await screen.findByRole('button', { name: 'Tambah ke resep' });
  key('1', 'Koma', '5');
  expect(screen.getByText('Rp 21.000 · 1.500 g')).toBeTruthy();
  press('Tambah ke resep');
  await screen.findByRole('button', { name: 'Tepung, 1,5 kg' });

  const [flour] = await stored(shop, 'Tepung');
  expect((await shop.owner.get(`/v1/items/${flour!.id}/usage`)).body.made_with_it).toEqual([
    { name_localized: expect.objectContaining({ 'id-ID': 'Kopi Tubruk' }) },
  ]);
  await shop.owner.post(`/v1/items/${flour!.id}/archive`, {});
  press('Tepung, 1,5 kg');
  press('Keluarkan');
  await screen.findByText('Belum ada resep');
  press('Tambah bahan');
  fireEvent.change(screen.getByLabelText('Cari bahan'), { target: { value: 'tepung' } });
  fireEvent.click(await screen.findByRole('button', { name: 'Kembalikan “Tepung”' }));
  await screen.findByRole('button', { name: 'Tambah ke resep' });
  press('kg');
  key('2');
  expect(screen.getByText('Rp 28.000 · 2.000 g')).toBeTruthy();
  expect((await stored(shop, 'Tepung')).map(({ archived_at }) => archived_at)).toEqual([undefined]);
});
