/*
 * Takes the shop's PIN gate through one sitting against a test server: a PIN too short, a wrong
 * one, a failing server and at last an approval. The steps share one open gate, so each starts
 * from the digits that the step before left behind.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { lockStaff } from '../staffSession';
import { RetailPinGate } from './RetailPinGate';

const server = await startTillServer();
afterEach(lockStaff);

test('says in a shop’s words what is wrong, and goes on with the right PIN', async () => {
  const { shop, person } = await openShop(server);
  const { user: maya } = await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(person, '1234');
  const onAccepted = vi.fn();
  renderInTill(
    <RetailPinGate
      managers={[{ userId: maya.id, name: 'Maya', role: 'Manajer' }]}
      outletId={shop.outlet.id}
      title="Diskon"
      onCancel={vi.fn()}
      onAccepted={onAccepted}
    />,
  );
  const enter = (pin: string) => {
    for (const digit of pin) fireEvent.click(screen.getByRole('button', { name: digit }));
    fireEvent.keyDown(document.body, { key: 'Enter' });
  };
  enter('12');
  expect(await screen.findByText('Masukkan 4 angka PIN.')).toBeTruthy();
  // The short PIN was kept, so this completes it to "1299": four digits, and wrong. From an empty
  // field, "99" would ask for four digits again.
  enter('99');
  expect(await screen.findByText('PIN salah, atau bukan manajer di toko ini.')).toBeTruthy();
  // Fails a single request, with a refusal that has no text of its own in the gate. The same PIN
  // then goes through.
  server.fail('/v1/auth/manager-override', { status: 404 }, { times: 1 });
  enter('1234');
  expect(await screen.findByText('Belum bisa disetujui. Coba lagi, ya.')).toBeTruthy();
  enter('1234');
  await waitFor(() => expect(onAccepted).toHaveBeenCalledOnce());
  // Compared as a whole: a further field with a value would fail here.
  expect(onAccepted).toHaveBeenCalledWith({
    userId: maya.id,
    token: expect.stringMatching(/./),
    offlineAuthored: false,
  });
});
