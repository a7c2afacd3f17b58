/*
 * Drives the whole selling view with clicks, from opening an item by hand to the row and total in
 * the order pane. Every test starts from an emptied cart, and what was saved is checked in the
 * shown text, in the cart store or in both. Totals on the buttons are price times count, or price
 * per kilogram times weight.
 */
import { fireEvent, screen } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { getCart, swapCart } from '../../cart/cartStore';
import { readText } from '../../testing/readText';
import { renderInTill } from '../../testing/renderInTill';
import { SellView } from '../SellView';
import { sellOpenItem } from './manualItem';

beforeEach(() => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  swapCart({});
  renderInTill(<SellView />);
});

const tap = (name: RegExp) => fireEvent.click(screen.getByRole('button', { name }));
const type = (...keys: string[]) => {
  // The anchors keep the key 0 from also matching 000, since getByRole throws when more than one
  // button fits.
  for (const key of keys) tap(new RegExp(`^${key}$`));
};
const order = () => readText(screen.getByTestId('order-pane'));

test('what no menu has is sold by name and price, and typed again', async () => {
  sellOpenItem({ note: '8991234567890' });
  const name = await screen.findByLabelText('Nama');
  type('2', '5', '0', '000');
  expect(screen.getByRole('button', { name: 'Tulis namanya dulu' }).getAttribute('aria-disabled')).toBe(
    'true',
  );
  fireEvent.change(name, { target: { value: ' Kue ulang tahun ' } });
  tap(/^Tambah satu$/);
  tap(/^Tambah Rp 500.000/);
  expect(order()).toMatch(/Kue ulang tahun.*8991234567890.*TotalRp 500.000/);

  // Deleting one digit turns 250.000 into 25.000, and two of them make 50.000.
  tap(/^Ubah Kue ulang tahun/);
  type('Hapus satu angka');
  tap(/^Simpan Rp 50.000/);
  expect(getCart().order).toMatchObject([{ price: 25_000, qty: 2, note: '8991234567890' }]);

  tap(/^Ubah Kue ulang tahun/);
  // Fresh digits replace the saved price: 150 times 2 is 300.
  type('1', '5', '0');
  tap(/^Simpan Rp 300/);
  // They were forgotten.
  tap(/^Ubah Kue ulang tahun/);
  // The zeros alone continue the saved 150 to 150.000, so two cost 300.000.
  type('000');
  tap(/^Simpan Rp 300.000/);
  expect(getCart().order).toMatchObject([{ price: 150_000, qty: 2 }]);
});

test('measured goods are priced by the kilogram, and the row says how much it is', async () => {
  sellOpenItem({ name: 'Kopi sangrai' });
  fireEvent.click(await screen.findByRole('button', { name: 'Timbang' }));
  type('8', '0', '000');
  // Half a kilogram at 80.000 per kilogram comes to 40.000.
  tap(/^Berat, 0 g/);
  type('5', '0', '0');
  tap(/^Tambah Rp 40.000/);
  expect(order()).toMatch(/500 g.*Kopi sangrai.*500 g · Rp.80.000\/kg.*TotalRp 40.000/);

  tap(/^Ubah Kopi sangrai/);
  fireEvent.click(screen.getByRole('button', { name: 'Satuan' }));
  tap(/^Simpan Rp 80.000/);
  expect(order()).not.toContain('500 g');
});
