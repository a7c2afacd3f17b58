import { cleanup, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { rentOut } from '../../../server/src/rental/hall.fixture';
import { reloadRentalConfig } from '../../api/rental/rentalConfig';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import '../../screens/placeActions';
import { startTillServer } from '../../testing/startTillServer';
import { useTables } from '../useTables';
import { QuickTableCreateSheet } from './QuickTableCreateSheet';
import { TableEditSheet } from './TableEditSheet';

const server = await startTillServer();

function Sheet({ outletId }: { outletId: string }) {
  const { data } = useTables(outletId);
  return data && <QuickTableCreateSheet outletId={outletId} tables={data} onClose={() => {}} />;
}

test('tables are added one after the other, and a taken code keeps what was typed', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  await shop.owner.post('/v1/tables', { outlet_id, code: 'M-09', area: 'indoor' });
  renderInTill(<Sheet outletId={outlet_id} />);

  const add = async () => fireEvent.click(await screen.findByRole('button', { name: 'Tambah' }));
  const code = await screen.findByLabelText<HTMLInputElement>('Nomor atau nama meja');
  expect(code.value).toBe('M-10');
  fireEvent.click(screen.getByRole('button', { name: 'Dalam' }));
  fireEvent.click(screen.getByRole('button', { name: '6 kursi' }));
  await add();
  await screen.findByText('Meja M-10 ditambahkan');
  expect(code.value).toBe('M-11');

  fireEvent.change(code, { target: { value: 'M-09' } });
  await add();
  await screen.findByText('Kode ini sudah dipakai meja lain.');
  expect(code.value).toBe('M-09');

  const { body } = await shop.owner.get(`/v1/tables?outlet_id=${outlet_id}`);
  expect(body.tables).toMatchObject([{ code: 'M-09' }, { code: 'M-10', seats: 6, area: 'indoor' }]);

  const [, made] = body.tables;
  cleanup();
  renderInTill(<TableEditSheet table={made} tables={body.tables} onClose={() => {}} />);
  fireEvent.change(screen.getByLabelText('Nomor atau nama meja'), { target: { value: 'VIP' } });
  fireEvent.click(screen.getByRole('button', { name: 'Dalam' }));
  fireEvent.click(screen.getByRole('button', { name: 'Simpan' }));
  const tables = async () => (await shop.owner.get(`/v1/tables?outlet_id=${outlet_id}`)).body.tables;
  await vi.waitFor(async () => expect(await tables()).toContainEqual({ ...made, code: 'VIP', area: null }));
  cleanup();
  renderInTill(<TableEditSheet table={made} tables={body.tables} onClose={() => {}} />);
  fireEvent.click(screen.getByRole('button', { name: 'Hapus' }));
  fireEvent.click(screen.getByRole('button', { name: 'Ketuk lagi untuk menghapus' }));
  await vi.waitFor(async () => expect(await tables()).toMatchObject([{ code: 'M-09' }]));
});

test('whoever adds a table in a hall reads where those to play at are added', async () => {
  const { shop } = await openShop(server);
  const outlet_id = shop.outlet.id;
  const { body } = await shop.owner.post('/v1/tables', { outlet_id, code: 'Meja 6' });
  const where = /Pengaturan, Sewa per jam/;
  await reloadRentalConfig();
  renderInTill(<Sheet outletId={outlet_id} />);
  await screen.findByLabelText('Nomor atau nama meja');
  expect(screen.queryByText(where)).toBeNull();
  cleanup();
  rentOut(shop.db, outlet_id, [body.id ?? body.table.id]);
  await reloadRentalConfig();
  renderInTill(<Sheet outletId={outlet_id} />);
  await screen.findByText(where);
});
