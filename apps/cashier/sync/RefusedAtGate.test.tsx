/*
 * Checks, against a test till server, that refused entries can be found and reopened at the gate
 * before a shift is open. The sheet is opened in both ways: by asking for the sync view and by
 * pressing the chip.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { editLists } from '../api/outbox/queue/lists';
import { enqueue } from '../api/outbox/queue/queue';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { getView, openView } from '../shell/currentView';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { aCoffeeSale } from './entries.fixture';
import { RefusedAtGate } from './RefusedAtGate';

const server = await startTillServer();

test('whoever counts the drawer for a new shift finds what was refused', async () => {
  const { person } = await openShop(server);
  await signInWith(person, '1234');
  await enqueue(aCoffeeSale());
  // Puts the sale straight into quarantine, as if the server had refused it, without a round of
  // sending.
  editLists(({ queue }) => ({ queue: [], quarantine: queue }));
  renderInTill(<RefusedAtGate />);
  const chip = screen.getByRole('button', { name: '1 data ditolak server' });
  openView('sinkron');
  await screen.findByText(/82\.000 belum masuk/);
  // Once the shift is open, the till stands where it sells.
  expect(getView()).toBe('kasir');
  // Closing the sheet settles nothing, so the chip must still be there to open it again.
  fireEvent.click(screen.getByRole('button', { name: 'Tutup' }));
  expect(screen.queryByText(/82\.000 belum masuk/)).toBeNull();
  fireEvent.click(chip);
  await screen.findByText(/82\.000 belum masuk/);
});
