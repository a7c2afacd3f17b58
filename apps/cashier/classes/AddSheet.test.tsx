/*
 * Takes AddSheet from the search for a customer to the payment, with two customers stored on a
 * started server. Since mayTry says yes to everybody, a pick first asks the server and then leads
 * to the choice between trying and paying. Besides the final call to onAdd, the order of the
 * buttons in the document is checked, because it is part of what the sheet promises.
 */
import type { KelasSession } from '@meradin/wire/classes/classes';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { customers } from '../../server/src/customers/rows';
import { refreshCustomersCache } from '../api/customers/followCustomers';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { AddSheet } from './AddSheet';

const server = await startTillServer();

test('whoever is known stands first, and one tap adds one person, however long the server thinks', async () => {
  const { shop } = await openShop(server);
  const member = { tier: 'reguler', loyalty_points: 0, notes: '' };
  shop.db.insert(customers, { ...member, name: 'Ani', phone: '+628120000201' });
  shop.db.insert(customers, { ...member, name: 'Budi', phone: '+628120000202' });
  // The rows were put straight into the database, so the till's customer cache is refreshed before
  // the sheet is drawn.
  await refreshCustomersCache();
  const onAdd = vi.fn();
  // The cast lets the test give just the few fields that it needs.
  const session = { id: 'yoga', name: 'Yoga', price_minor: 75_000 } as KelasSession;
  const hint = 'Kelas ini penuh';
  renderInTill(
    <AddSheet session={session} hint={hint} mayTry={() => true} onAdd={onAdd} onClose={() => {}} />,
  );
  fireEvent.change(screen.getByLabelText('Nama atau nomor HP'), { target: { value: 'ani' } });
  const known = await screen.findByRole('button', { name: 'Pilih Ani' });
  // compareDocumentPosition answers with this flag when its argument stands later in the document
  // than the node it is called on.
  const { DOCUMENT_POSITION_FOLLOWING: after } = Node;
  expect(known.compareDocumentPosition(screen.getByRole('button', { name: 'Pakai nama “ani”' }))).toBe(after);
  fireEvent.change(screen.getByLabelText('Nama atau nomor HP'), { target: { value: '' } });
  // Fetched before the tap on Ani, because afterwards it could no longer be found by its role.
  const budi = await screen.findByRole('button', { name: 'Pilih Budi' });
  fireEvent.click(screen.getByRole('button', { name: 'Pilih Ani' }));
  // Checked without waiting in between: the list must be gone with the tap itself, not when the
  // server has answered. Otherwise a second tap could add Budi too.
  expect(budi.isConnected).toBe(false);
  const pay = await screen.findByRole('button', { name: /75\.000/ });
  // The large button stands last, and doesn't give the class away.
  expect(screen.getByRole('button', { name: 'Coba gratis' }).compareDocumentPosition(pay)).toBe(after);
  // Whoever pays for a full class only waits.
  screen.getByText(hint);
  fireEvent.click(pay);
  // The whole list of calls is compared, so a second call would fail the test as well.
  expect(onAdd.mock.calls).toEqual([[expect.objectContaining({ name: 'Ani' }), 'pays']]);
});
