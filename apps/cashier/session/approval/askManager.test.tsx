/*
 * Asks for a manager through `askManager`, as a step without its own sheet does, and answers on
 * the sheet that `AskedManager` shows. One test follows three questions in a row, to an approval,
 * a cancel and a host that goes away; the other approves with the connection cut, from a PIN that
 * this device has stored.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { cachePinInBackground } from '../pinCache';
import { cutConnection, openShop } from '../shop.fixture';
import { signInWith } from '../signInWith';
import { lockStaff } from '../staffSession';
import { AskedManager } from './AskedManager';
import { askManager } from './askManager';
import { readOfflineManagers } from './offlineManagers';

const server = await startTillServer();

/** In an object, since a promise would be waited for. */
function ask() {
  const asking: { answer?: ReturnType<typeof askManager> } = {};
  // Setting the question redraws the host outside of any event. `act` finishes that first, so
  // 'Batal' can be pressed right after the second `ask`.
  act(() => {
    asking.answer = askManager({ subtitle: 'A-0163' });
  });
  return asking;
}

const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));

test('a manager of this outlet approves over whatever is open; nobody else is offered', async () => {
  const { shop, person } = await openShop(server);
  const { user: maya } = await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(person, '1234');
  const { unmount } = renderInTill(<AskedManager />);

  const first = ask();
  fireEvent.click(await screen.findByRole('radio', { name: 'Maya' }));
  // Checked once Maya is on the screen: before the list is there, a missing Sari would prove
  // nothing.
  expect(screen.queryByRole('radio', { name: 'Sari' })).toBeNull();
  for (const digit of '1234') press(digit);
  press('Setujui');
  expect(await first.answer).toMatchObject({ userId: maya.id, token: expect.stringMatching(/./) });
  expect(screen.queryByRole('dialog')).toBeNull();

  const second = ask();
  press('Batal');
  expect(await second.answer).toBeNull();

  const third = ask();
  unmount();
  // A host that leaves answers the waiting question with null, and a question asked without a host
  // gets null at once. Otherwise both promises would stay open for good.
  expect([await third.answer, await askManager({ subtitle: 'A-0163' })]).toEqual([null, null]);
  await lockStaff();
});

test('without a connection, whoever has typed a PIN at this till agrees, though the list of people is older', async () => {
  const { shop } = await openShop(server);
  const wati = shop.owner.user;
  // Nobody signs in here; Wati's PIN goes straight into the device's store.
  cachePinInBackground({ staffId: wati.id, staffName: 'Wati', staffRole: 'Pemilik', pin: '2580' });
  // Storing runs in the background. Cut off too early, the till might not know her yet.
  await vi.waitFor(async () => expect((await readOfflineManagers()).names).toEqual(['Wati']));
  const mend = cutConnection(server);
  const { unmount } = renderInTill(<AskedManager />);
  const asked = ask();
  fireEvent.click(await screen.findByRole('radio', { name: 'Wati' }));
  for (const digit of '2580') press(digit);
  press('Setujui');
  expect(await asked.answer).toMatchObject({ userId: wati.id });
  unmount();
  // The server is shared by the tests of this file, so the connection is restored.
  mend();
});
