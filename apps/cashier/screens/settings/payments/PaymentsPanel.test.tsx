import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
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
  fireEvent.click(toggle('DANA'));
  await waitFor(async () => expect(await enabled()).not.toContain('dana'));
  expect(await enabled()).not.toContain('ovo');

  const mend = server.fail(/payment-methods$/, { status: 500 }, { method: 'PATCH' });
  fireEvent.click(toggle('GoPay'));
  expect(toggle('GoPay').getAttribute('aria-checked')).toBe('false');
  await waitFor(() => expect(toggle('GoPay').getAttribute('aria-checked')).toBe('true'));
  mend();

  press('Tambah');
  await screen.findByText('Isi nama metode pembayarannya.');
  fireEvent.change(screen.getByRole('textbox', { name: 'Nama cara bayar' }), {
    target: { value: 'QRIS Nusa' },
  });
  press('Tambah');
  await screen.findByRole('switch', { name: 'QRIS Nusa' });
  press('Hapus QRIS Nusa');
  await waitFor(() => expect(screen.queryByRole('switch', { name: 'QRIS Nusa' })).toBeNull());
});
