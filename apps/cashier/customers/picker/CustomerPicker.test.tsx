/*
 * Drives the member picker and the new-member form by label and role against one running till
 * server. Each test opens its own shop, writes rows straight into its customers table, and decides
 * with refreshCustomersCache what the device knows before the form is used. The outcome is read
 * from the callbacks, the rows offered, or the table itself.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { customers } from '../../../server/src/customers/rows';
import { refreshCustomersCache } from '../../api/customers/followCustomers';
import { cutConnection, openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { CustomerPicker } from './CustomerPicker';
import { NewMember } from './NewMember';

const server = await startTillServer();

/**
 * A string label has to match in full, so 'Nama' doesn't also hit 'Nama atau nomor HP'.
 */
const type = (label: string, value: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value } });
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

test('a member is found or added in a few letters, with and without a connection, and nobody twice', async () => {
  const { shop } = await openShop(server);
  const member = { tier: 'reguler', loyalty_points: 0, notes: '' };
  shop.db.insert(customers, { ...member, name: 'Budi Santoso', phone: '+628120000101' });
  await refreshCustomersCache();
  // Inserted after the refresh, so the device doesn't know this one: the first row can be pressed
  // at once, the second has to be awaited from the server.
  shop.db.insert(customers, { ...member, name: 'Budi Hartono', phone: '+628120000102' });
  const onPick = vi.fn();
  renderInTill(<CustomerPicker onPick={onPick} />);
  type('Nama atau nomor HP', 'budi');
  press('Pilih Budi Santoso');
  await screen.findByRole('button', { name: 'Pilih Budi Hartono' });

  // Becomes +628120000102, which is taken. The server refuses it, and the owner's row stands where
  // the save button was.
  type('Nama atau nomor HP', '0812-0000-102');
  press(/sebagai member baru$/);
  type('Nama', 'Pak Budi');
  press('Simpan & pilih');
  press(await waitFor(() => screen.getByRole('button', { name: 'Pilih Budi Hartono' }).ariaLabel!));

  const reconnect = cutConnection(server);
  // Editing the number clears the owner, which brings the save button back.
  type('Nomor HP', '0812 0000 103');
  press('Simpan & pilih');
  await waitFor(() => expect(onPick).toHaveBeenCalledTimes(3));
  expect(onPick.mock.calls.map(([picked]) => [picked.name, picked.id.startsWith('cust-local-')])).toEqual([
    ['Budi Santoso', false],
    ['Budi Hartono', false],
    ['Pak Budi', true],
  ]);
  reconnect();
});

test('without a connection, too, a number that a member has leads to them', async () => {
  const { shop } = await openShop(server);
  const budi = { name: 'Budi', phone: '+628120000104', tier: 'reguler', loyalty_points: 0, notes: '' };
  shop.db.insert(customers, budi);
  // Offline, the form can only compare with the cached list, so the owner has to be in it before
  // the connection goes.
  await refreshCustomersCache();
  const reconnect = cutConnection(server);
  renderInTill(<NewMember typed="Ayu" onMade={() => {}} />);
  type('Nomor HP', '0812 0000 104');
  press('Simpan & pilih');
  await screen.findByRole('button', { name: 'Pilih Budi' });
  reconnect();
});
test('who is added in peace has an address and a remark', async () => {
  const { shop } = await openShop(server);
  const onMade = vi.fn();
  renderInTill(<NewMember hasTime typed="Ayu" onMade={onMade} />);
  type('Nomor HP', '0812 0000 105');
  type('Email', 'bukan-email');
  type('Catatan', 'Alergi kacang');
  press('Simpan');
  await screen.findByText(/^Alamat email belum benar/);
  // The malformed address stops the save before any member is created.
  expect(shop.db.first(customers, { name: 'Ayu' })).toBeUndefined();
  type('Email', 'ayu@kedai.test');
  press('Simpan');
  await waitFor(() => expect(onMade).toHaveBeenCalled());
  expect(shop.db.first(customers, { name: 'Ayu' })).toMatchObject({
    email: 'ayu@kedai.test',
    notes: 'Alergi kacang',
  });
});
