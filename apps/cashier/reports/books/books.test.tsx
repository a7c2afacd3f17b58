/*
 * Runs the book panes against a real till server and checks both what the screen shows and what
 * the database holds afterwards. The screen tests each open a shop of their own, enter as its
 * owner and render a pane within that session; the last two call plain functions without a server.
 * As the server is shared, a test that cuts the connection has to restore it.
 */
import { randomUUID } from 'node:crypto';
import { aSale, openTill } from '@meradin/server/testing/bills';
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { expenses } from '../../../server/src/shift/expenses';
import { supplierInvoices } from '../../../server/src/stock/supplierInvoices';
import { suppliers } from '../../../server/src/stock/suppliers';
import { listStaff } from '../../api/team/staff';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { currentSignOutEpoch, enterAsOwner, keepStaffSession } from '../../session/staffSession';
import { DrawerHost } from '../../shift/movements/DrawerHost';
import { ShiftContext } from '../../shift/ShiftContext';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { chooseReportMonth } from '../frame/openReport';
import { ApAgingPane } from './ApAgingPane';
import { filterAccounts } from './accountNames';
import { byCaption } from './CashFlowPane';
import { PlPane } from './PlPane';

/**
 * Started once, before the tests are registered, and shared by those that need a shop.
 */
const server = await startTillServer();

test('an account of the profit leads to what is behind it, and all of it stays without a connection', async () => {
  const { shop } = await openShop(server);
  const till = await openTill(shop);
  await till.post('/v1/sales', aSale(shop.outlet.id));
  // Chosen before rendering, so the pane opens on the month that holds the sale.
  chooseReportMonth('month');
  const session = enterAsOwner(anAccount(shop));
  // Used three times: with a connection, without one, and without one after another person took
  // over.
  const show = () =>
    renderInTill(
      <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
        <PlPane />
      </SessionContext>,
    );
  const { unmount } = show();
  expect((await screen.findByTestId('report-sum')).textContent).toContain('28.000');
  fireEvent.click(await screen.findByText('41001'));
  const ledger = await screen.findByTestId('ledger');
  expect(await within(ledger).findByText('Saldo akhir')).toBeTruthy();
  expect(ledger.textContent).toContain('28.000');
  // Removed before the next rendering, so that the figures found later cannot come from this
  // screen.
  unmount();

  // The random outlet id makes this a manager of an outlet other than the one with the sale.
  const { user } = await shop.staff('manager', { outlet_ids: [randomUUID()] });
  await listStaff();
  const mend = cutConnection(server);
  const again = show();
  // With the connection cut, the sum can only come from what was kept on the device.
  expect((await screen.findByTestId('report-sum')).textContent).toContain('28.000');
  again.unmount();

  // Whoever takes over the tablet and works at another outlet must not read them.
  await keepStaffSession({ ...session, staffId: user.id, roleKey: 'manager' }, currentSignOutEpoch());
  // The context still gets the owner's session here; what has changed is the staff session kept by
  // the line above.
  show();
  expect(await screen.findByText(/Data ini belum tersimpan/)).toBeTruthy();
  expect(screen.queryByTestId('report-sum')).toBeNull();
  // Later tests use the same server and need the connection back.
  mend();
});

test('a supplier’s bill is paid from the bank or cancelled where it is listed', async () => {
  const { shop } = await openShop(server);
  const { id: supplier_id } = shop.db.insert(suppliers, { name: 'Sumber Tepung' });
  // Two bills of 150,000 make the 300.000 that has to vanish from the sum once one is paid.
  const bill = { supplier_id, due_date: '2026-03-05', total_minor: 150_000 };
  const add = (invoice_number: string) =>
    shop.owner.post('/v1/purchasing/invoices', {
      client_event_id: randomUUID(),
      invoice_number,
      ...bill,
    });
  await add('ST-1');
  await add('ST-2');
  const session = enterAsOwner(anAccount(shop));
  // The drawer host is rendered beside the pane because paying opens its sheet there. With no
  // shift open, the payment is expected to come from the bank.
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <ApAgingPane />
      <ShiftContext value={{ shift: null, shiftPendingSync: false, closeAndExit: () => {} }}>
        <DrawerHost />
      </ShiftContext>
    </SessionContext>,
  );
  // Takes the last match, since several buttons can share a name: with two bills listed there are
  // two for paying. The note checked below shows that the last one belongs to ST-2.
  const press = async (name: string) =>
    fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!);
  const look = async () => {
    fireEvent.click(await screen.findByText('Sumber Tepung'));
    await press('Lihat tagihannya');
  };
  await look();
  await press('Bayar');
  fireEvent.click(await screen.findByTestId('save-expense'));
  await waitFor(() => expect(shop.db.list(supplierInvoices, { status: 'paid' })).toHaveLength(1));
  expect(shop.db.list(expenses)).toMatchObject([{ payment_source: 'bank', note: 'Sumber Tepung ST-2' }]);
  await waitFor(() => expect(screen.getByTestId('report-sum').textContent).not.toContain('300.000'));

  // The supplier is not clicked again, unlike in `look`; its line is still chosen from before.
  await press('Lihat tagihannya');
  // Waits until the paid bill has left the list, so that the next press can only reach the one
  // that remains.
  await waitFor(() => expect(screen.getAllByText(/^ST-/)).toHaveLength(1));
  await press('Batalkan tagihan');
  // The button in the list and the one that confirms have the same name. Waiting for the text of
  // the confirmation makes sure that the second press confirms.
  await screen.findByText(/tidak lagi tercatat sebagai utang/);
  await press('Batalkan tagihan');
  await screen.findByText('Tidak ada tagihan pemasok yang belum dibayar.');
});

test.each([false, true])('a bill is written down as from before this till: %s', async (isFromBefore) => {
  const { shop } = await openShop(server);
  const session = enterAsOwner(anAccount(shop));
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <ApAgingPane />
    </SessionContext>,
  );
  const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
  await press('Catat tagihan');
  const supplier = await screen.findByRole('textbox', { name: 'Pemasok' });
  // No supplier of this name exists in the new shop, so saving has to create one before the bill.
  fireEvent.change(supplier, { target: { value: 'Sumber Mi' } });
  await press('Jumlah tagihan');
  // The keys append to the text, so 9 and 000 make 9000, and the last key leaves the pad.
  for (const key of ['9', '000', 'Lanjut']) await press(key);
  if (isFromBefore) fireEvent.click(screen.getByRole('switch', { name: 'Dari sebelum pakai kasir ini' }));
  await press('Simpan');
  await waitFor(() => expect(shop.db.list(supplierInvoices)).toHaveLength(1));
  const { total_minor, is_from_before } = shop.db.first(supplierInvoices, {})!;
  // A switch left off is expected as undefined, not false, because the form leaves the field out.
  expect([total_minor, is_from_before]).toEqual([9_000, isFromBefore || undefined]);
});

test('accounts are found by any part of code or name', () => {
  const entries = [
    { code: '11001', name: 'Kas di laci' },
    { code: '63001', name: 'Listrik' },
  ];
  // Spaces around the query and its letter case make no difference.
  expect(filterAccounts(entries, ' KAS ')).toEqual([entries[0]]);
  expect(filterAccounts(entries, '630')).toEqual([entries[1]]);
  // toBe checks for the same array, not merely an equal one.
  expect(filterAccounts(entries, ' ')).toBe(entries);
});

test('money of one kind stands in one line, with all its accounts', () => {
  const line = (caption: 'customers' | 'staff', code: string) => ({ caption, code, amount_minor: 5 });
  // The two customer lines are not neighbours, yet they join into 5 + 5 = 10, with their codes in
  // the order in which they came.
  expect(byCaption([line('customers', '22001'), line('staff', '61001'), line('customers', '12001')])).toEqual(
    [
      { caption: 'customers', codes: '22001, 12001', amount: 10 },
      { caption: 'staff', codes: '61001', amount: 5 },
    ],
  );
});
