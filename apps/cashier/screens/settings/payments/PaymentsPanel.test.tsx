/*
 * Runs the payments panel against a test server and checks both what the screen shows and what the
 * server then holds. Each test opens a shop, refreshes the outlets cache and only then renders the
 * panel in an owner's session, since the panel draws nothing without an outlet. Controls are found
 * by their Indonesian accessible names. Writes reach the server some time after a click, so checks
 * on them wait.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { tenants } from '../../../../server/src/core/identity';
import { paymentMethods } from '../../../../server/src/payment/paymentMethods';
import { refreshOutletsCache } from '../../../api/outlet/outlets';
import { SessionContext } from '../../../session/SessionContext';
import { anAccount, openShop } from '../../../session/shop.fixture';
import { enterAsOwner } from '../../../session/staffSession';
import { renderInTill } from '../../../testing/renderInTill';
import { startTillServer } from '../../../testing/startTillServer';
import { PaymentsPanel } from './PaymentsPanel';

const server = await startTillServer();

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const toggle = (name: string) => screen.getByRole('switch', { name });

test('two quick changes are both kept, a refused one goes back and says why', async () => {
  const { shop } = await openShop(server);
  await refreshOutletsCache();
  const session = enterAsOwner(anAccount(shop));
  // Asks the server itself, past anything the panel holds unsaved.
  const enabled = async (): Promise<string[]> => {
    const { body } = await shop.owner.get(`/v1/outlets/${shop.outlet.id}/payment-methods`);
    return body.methods
      .filter((row: { enabled: boolean }) => row.enabled)
      .map((row: { method: string }) => row.method);
  };
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <PaymentsPanel />
    </SessionContext>,
  );
  await screen.findByRole('switch', { name: 'OVO' });
  await waitFor(() => expect(toggle('OVO').getAttribute('aria-checked')).toBe('true'));
  fireEvent.click(toggle('OVO'));
  // Clicked without waiting for the first save. The second list is built on the unsaved one, so it
  // has OVO off as well; built on the saved list, it would switch OVO on again.
  fireEvent.click(toggle('DANA'));
  await waitFor(async () => expect(await enabled()).not.toContain('dana'));
  // Needs no wait of its own, as the list that took DANA off also holds OVO off.
  expect(await enabled()).not.toContain('ovo');

  // Only PATCH is made to fail, so that the panel can still read the methods while its changes are
  // refused.
  const mend = server.fail(/payment-methods$/, { status: 500 }, { method: 'PATCH' });
  fireEvent.click(toggle('GoPay'));
  // Read at once, before the server has answered: the change shows first. After the refusal the
  // unsaved list is dropped, and the switch shows the saved state again.
  expect(toggle('GoPay').getAttribute('aria-checked')).toBe('false');
  await waitFor(() => expect(toggle('GoPay').getAttribute('aria-checked')).toBe('true'));
  mend();

  // Going cashless changes the outlet and, as cash is still on, saves that method as off too.
  fireEvent.click(toggle('Tanpa uang tunai'));
  await waitFor(async () => expect(await enabled()).not.toContain('cash'));

  // Pressed with no name typed yet, so the form asks for one instead of adding a row.
  press('Tambah');
  await screen.findByText('Isi nama cara bayarnya.');
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama cara bayar' }), {
    target: { value: 'QRIS Nusa' },
  });
  press('Tambah');
  await screen.findByRole('switch', { name: 'QRIS Nusa' });
  // The delete button is in the editor, which is drawn only while the row is open.
  press('Atur QRIS Nusa');
  press('Hapus');
  // It asks first.
  fireEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Hapus' }));
  await waitFor(() => expect(screen.queryByRole('switch', { name: 'QRIS Nusa' })).toBeNull());
});

test('who had dynamic QRIS on and has nobody for its money reads at once what it takes', async () => {
  const { shop } = await openShop(server);
  // Written straight into the table, so that the shop starts with dynamic QRIS already on.
  shop.db.insert(paymentMethods, {
    id: shop.outlet.id,
    methods: ['cash', 'qris_dynamic'].map((method, at) => ({ method, enabled: true, display_order: at })),
  });
  shop.db.update(tenants, shop.tenantId, { is_sample: false });
  await refreshOutletsCache();
  const session = enterAsOwner(anAccount(shop));
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <PaymentsPanel />
    </SessionContext>,
  );
  // The other methods are still folded here; the note shows because the configs have dynamic QRIS
  // on. Were it offered, its row would stand among those switched on, so the missing switch isn't
  // merely folded away.
  await screen.findByText(/^QRIS dinamis, dengan kode baru untuk setiap bon, perlu akun Midtrans/);
  expect(screen.queryByRole('switch', { name: 'QRIS dinamis' })).toBeNull();
});

test('the last way to pay stays on and says why', async () => {
  const { shop } = await openShop(server);
  const path = `/v1/outlets/${shop.outlet.id}/payment-methods`;
  const cash = { method: 'cash', enabled: true, display_order: 1 };
  // Leaves cash as the only method that is on.
  await shop.owner.patch(path, { methods: [cash, { ...cash, method: 'tab', enabled: false }] });
  await refreshOutletsCache();
  const session = enterAsOwner(anAccount(shop));
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <PaymentsPanel />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('switch', { name: 'Tunai' }));
  await screen.findByText(/Setidaknya satu cara bayar/);
  expect(toggle('Tunai').getAttribute('aria-checked')).toBe('true');
  // The server refuses it as well, so the rule doesn't rest on the panel alone.
  expect((await shop.owner.patch(path, { methods: [{ ...cash, enabled: false }] })).body.error).toBe(
    'payment_methods_empty',
  );
  // OVO is off in this shop, so its row is drawn only once the others are unfolded.
  fireEvent.click(screen.getByRole('button', { name: /^Cara lain/ }));
  await screen.findByRole('switch', { name: 'OVO' });
});
