/*
 * Runs the spending pane against a till server, from sign-in to what ends up in the database. One
 * test takes back a doubled expense and a pay-out through the sheet and follows the total down.
 * The other slows the entries route to look at the list while it is still partial. Both share one
 * server, and each opens its own shop on it.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test } from 'vitest';
import { expenses } from '../../../server/src/shift/expenses';
import { tillMovements } from '../../../server/src/shift/shiftRows';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import type { StaffPinSession } from '../../session/types';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { SpendingPane } from './SpendingPane';

/**
 * Awaited at the top of the module, so the server is up before either test begins.
 */
const server = await startTillServer();

const press = (name: string | RegExp) => screen.findByRole('button', { name }).then(fireEvent.click);

test('a manager voids what was typed twice, and marks cash that was never taken', async () => {
  const { shop, person } = await openShop(server);
  const { user } = await shop.staff('manager', { display_name: 'Maya' });
  // The fixture's person gets the new manager's id, so that the sign-in is hers.
  const maya = { ...person, id: user.id, userId: user.id, name: user.display_name };
  const session = (await signInWith(maya, '1234')) as StaffPinSession;
  const shift = await shop.owner.post('/v1/shifts', {
    client_event_id: crypto.randomUUID(),
    outlet_id: shop.outlet.id,
    device_id: getPairedDeviceId(),
    cashier_user_id: session.staffId,
    opening_float: 200_000,
  });
  await shop.owner.post(`/v1/shifts/${shift.body.id}/till-movements`, {
    client_event_id: crypto.randomUUID(),
    type: 'pay_out',
    actor_user_id: '',
    reason: 'Galon',
    amount: 50_000,
  });
  // Two different event ids make two expenses out of the same typing.
  for (const client_event_id of ['first', 'second']) {
    await shop.owner.post('/v1/expenses', {
      client_event_id,
      outlet_id: shop.outlet.id,
      category: 'listrik',
      amount_minor: 250_000,
      note: 'Token PLN',
      payment_source: 'bank',
      actor_user_id: '',
    });
  }
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
      <SpendingPane />
    </SessionContext>,
  );
  // 2 × 250,000 for the token and 50,000 for the pay-out. The opening float is no spending.
  await screen.findAllByText(/^550\.000$/);

  const undo = async (row: RegExp, action: string) => {
    // Both token rows have the same name, so the first one is taken.
    fireEvent.click((await screen.findAllByRole('button', { name: row }))[0]!);
    await press(action);
    // Looks inside the dialog that holds the button, so that a field of the pane behind it can't
    // match.
    const sheet = within(
      await screen.findByTestId('undo-spending').then((cta) => cta.closest<HTMLElement>('[role=dialog]')!),
    );
    fireEvent.change(sheet.getByRole('textbox', { name: 'Alasan' }), { target: { value: 'Salah ketik' } });
    fireEvent.click(sheet.getByTestId('undo-spending'));
    // The sheet goes away only after the server's answer, so the next step starts from a finished
    // undo.
    await waitFor(() => expect(screen.queryByTestId('undo-spending')).toBeNull());
  };
  await undo(/Token PLN/, 'Batalkan biaya');
  // One token is gone: 550,000 − 250,000.
  await screen.findAllByText(/^300\.000$/);
  expect(shop.db.list(expenses).filter(({ voided_at }) => voided_at)).toHaveLength(1);
  await undo(/Galon/, 'Jumlahnya salah');
  // A pay-out isn't voided as an expense: the reason lands on its till movement.
  await waitFor(() => expect(shop.db.list(tillMovements)[0]!.void_reason).toBe('Salah ketik'));
});

test('a long list shows its beginning at once, and no sum before all of it is here', async () => {
  const { shop, person } = await openShop(server);
  const { user } = await shop.staff('manager');
  const session = (await signInWith({ ...person, id: user.id, userId: user.id }, '1234')) as StaffPinSession;
  // One moment for all sixty puts them under a single day.
  const now = new Date().toISOString();
  for (let at = 0; at < 60; at++) {
    shop.db.insert(expenses, {
      client_event_id: crypto.randomUUID(),
      outlet_id: shop.outlet.id,
      category: 'bahan',
      amount_minor: 1_000,
      note: `Gula ${at}`,
      payment_source: 'bank',
      actor_user_id: user.id,
      paid_at: now,
      created_at: now,
      shift_id: null,
    });
  }
  // Holds the answer back, so that the partial state lasts long enough to be seen.
  const mend = server.fail('/v1/pengeluaran/entries', { delay: 300 });
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: async () => {} }}>
      <SpendingPane />
    </SessionContext>,
  );
  await screen.findAllByText('Masih dihitung');
  expect(screen.getAllByTestId('spending-row').length).toBeGreaterThan(5);
  // Matches sums of two digits before the thousands, such as 60.000. The rows' own 1.000 doesn't
  // match.
  expect(screen.queryAllByText(/^Rp.\d\d\.000$/)).toEqual([]);
  // 60 × 1,000, shown once the last entry is in.
  await screen.findAllByText(/^60\.000$/);
  expect(screen.queryByText('Masih dihitung')).toBeNull();
  mend();
});
