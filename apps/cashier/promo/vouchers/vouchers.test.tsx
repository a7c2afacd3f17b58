import type { Outlet } from '@meradin/wire/outlet/outlets';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { vouchers } from '../../../server/src/customers/vouchers';
import { paymentMethodsOf } from '../../../server/src/payment/paymentMethods';
import { peekCachedOutlets, saveCachedOutlets } from '../../api/outlet/outlets';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { VoucherRow } from './VoucherRow';

const server = await startTillServer();

const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));
function type(field: string, digits: string) {
  fireEvent.click(screen.getByRole('button', { name: new RegExp(`^${field}`) }));
  for (const digit of digits) fireEvent.keyDown(document.body, { key: digit });
  fireEvent.keyDown(document.body, { key: 'Enter' });
}

test('a lost answer makes no second set of vouchers, and an ended one is good no more', async () => {
  const { shop } = await openShop(server);
  // They are good everywhere, so until the bar's day is over, too.
  const bar = { id: 'bar', utc_offset_min: 420, day_end_cutoff_time: '04:00' };
  await saveCachedOutlets([...(peekCachedOutlets() ?? []), bar as Outlet]);
  renderInTill(<VoucherRow />);
  press('Buat voucher');
  type('Nilai satu voucher', '25000');
  type('Berapa lembar', '20');
  server.fail('/v1/voucher-batches', { dropAnswer: true }, { times: 1 });
  press('Buat 20 voucher');
  await screen.findByRole('button', { name: 'Cetak 20 lembar' });
  const made = shop.db.list(vouchers);
  expect(new Set(made.map(({ code }) => code)).size).toBe(20);
  expect(made[0]!.valid_to).toMatch(/T20:59:59/);
  expect(paymentMethodsOf(shop.db, shop.outlet.id)).toContainEqual(
    expect.objectContaining({ method: 'voucher', enabled: true }),
  );

  // Beside what sends it to the customer.
  fireEvent.click(screen.getAllByRole('button', { name: 'Batalkan' })[0]!);
  press('Ya, batalkan');
  await screen.findByRole('button', { name: 'Cetak 19 lembar' });
  const ended = shop.db.first(vouchers, { status: 'void' })!;
  const till = await shop.staff('cashier');
  expect((await till.get(`/v1/vouchers/${ended.code}`)).body.status).toBe('void');
  expect((await till.get('/v1/voucher-batches')).body.error).toBe('capability_denied');

  // Somebody has paid with one. The others were made with a nought too many.
  shop.db.update(vouchers, made[5]!.id, { status: 'used' });
  press('Batalkan semua');
  press('Ya, batalkan 19');
  await waitFor(() => expect(screen.queryByRole('button', { name: /Cetak/ })).toBeNull());
  expect(shop.db.list(vouchers, { status: 'used' })).toHaveLength(1);
  expect(shop.db.list(vouchers, { status: 'void' })).toHaveLength(19);
});

test('what was used while the list stood open isn’t sent to the next customer', async () => {
  const { shop } = await openShop(server);
  renderInTill(<VoucherRow />);
  press('Buat voucher');
  type('Nilai satu voucher', '25000');
  type('Berapa lembar', '2');
  press('Buat 2 voucher');
  await screen.findByRole('button', { name: 'Cetak 2 lembar' });
  press('Tutup');
  shop.db.update(vouchers, shop.db.list(vouchers)[0]!.id, { status: 'used' });
  fireEvent.click(screen.getByTestId('voucher-batch'));
  await screen.findByText('Terpakai');
  expect(screen.getByRole('button', { name: 'Cetak 1 lembar' })).toBeTruthy();
});
