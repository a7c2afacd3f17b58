/*
 * Drives the view for serial numbers as somebody at the till would, against a test server with
 * seeded goods. It opens a shop, enters as its owner and renders the view inside that session. One
 * piece is then followed through lookup, correction of its number and removal from stock. The
 * steps build on each other: each `findByText` waits for the outcome before the next action.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addGoods } from '../../../server/src/sample/shop/goods';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { scanCode } from '../../testing/scanCode';
import { startTillServer } from '../../testing/startTillServer';
import { SerialView } from './SerialView';

const server = await startTillServer();

test('a number tells where its piece is, and moves on from there', async () => {
  const { shop } = await openShop(server, { vertical: 'retail' });
  addGoods({ db: shop.db, outlet: shop.outlet, owner: shop.owner.user, now: new Date() });
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <SerialView />
    </SessionContext>,
  );
  const field = screen.getByRole<HTMLInputElement>('textbox');
  const lookUp = (value: string) => {
    fireEvent.change(field, { target: { value } });
    fireEvent.keyDown(field, { key: 'Enter' });
  };
  lookUp('XX-1');
  await screen.findByText(/^XX-1: Nomor seri ini tidak ditemukan/);
  // A number that wasn't found is cleared as well, so the next scan isn't typed behind it.
  expect(field.value).toBe('');
  lookUp(' PB-7Q41 ');
  await screen.findByText('Di stok');

  // It was mistyped when it came.
  const correct = (text: string) => {
    fireEvent.change(screen.getByRole('textbox', { name: 'Nomor yang benar' }), { target: { value: text } });
    fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  };
  fireEvent.click(screen.getByRole('button', { name: 'Nomornya salah' }));
  correct('pb-7q42');
  await screen.findByText(/Nomor seri pb-7q42 sudah dipakai barang lain/);
  // The refusal leaves the correction open: the scan goes into it without “Nomornya salah” being
  // pressed again.
  scanCode('PB-7Q91');
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  await screen.findByText('PB-7Q91');

  fireEvent.click(screen.getByRole('button', { name: 'Keluarkan dari stok' }));
  await screen.findByText('Tidak dijual lagi');
  screen.getByRole('button', { name: 'Kembalikan ke stok' });
});
