/*
 * Walks through the whole queue screen against a running till server, from two waiting entries to
 * an empty queue. One entry is accepted and the other refused, so the same walk covers sending,
 * sending again and deleting with a manager's approval. The steps build on each other and wait for
 * the text of the step before, so their order can't be changed freely.
 */
import { fireEvent, screen, within } from '@testing-library/react';
import { afterAll, beforeEach, expect, test, vi } from 'vitest';
import { aLine } from '../../server/src/testing/bills';
import { getPairing } from '../api/device/pairing';
import { aSaleBody } from '../api/outbox/bodies.fixture';
import type { EntryOf } from '../api/outbox/queue/entry';
import { getLists } from '../api/outbox/queue/lists';
import { enqueue } from '../api/outbox/queue/queue';
import { newClientEventId } from '../api/write/clientEventId';
import { openShop } from '../session/shop.fixture';
import { signInWith } from '../session/signInWith';
import { lockStaff } from '../session/staffSession';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { SyncQueueView } from './SyncQueueView';

const server = await startTillServer();
// 390 is under NARROW_PAGE (760), so a picked entry opens in the dialog that the test looks for,
// not in a panel.
beforeEach(() => {
  // The narrow page has everything in one column.
  vi.stubGlobal('innerWidth', 390);
});
afterAll(lockStaff);

/**
 * Each call makes a new id. Two entries of different kinds under one id would count as belonging
 * together, and deleting one would take the other along.
 */
const written = () => ({ clientEventId: newClientEventId(), enqueuedAt: new Date().toISOString() });

/** Of an outlet that the server doesn't know: it will never book it. */
function aRefusedSale(): EntryOf<'sale'> {
  // Made once and used for both the entry and its body, so that the two carry the same id.
  const entry = written();
  const body = aSaleBody(entry.clientEventId, {
    device_id: getPairing()?.deviceId,
    outlet_id: 'closed-for-good',
    lines: [aLine({ open_name: 'Es Teh', quantity: 2, unit_price_minor: 8_000 })],
  });
  return { kind: 'sale', ...entry, body };
}

/**
 * getByRole throws when no button matches or several do, so a press also checks that there is
 * exactly one. It doesn't wait: the button must already be on the screen.
 */
const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }));

test('sends what waits, and a refused sale goes only with a manager’s PIN', async () => {
  const { shop, person } = await openShop(server);
  await shop.staff('manager', { display_name: 'Maya' });
  await signInWith(person, '1234');
  await enqueue({
    kind: 'createCustomer',
    ...written(),
    localCustomerId: 'cust-local-1',
    body: { name: 'Budi' },
  });
  await enqueue(aRefusedSale());
  renderInTill(<SyncQueueView />);

  await screen.findByText('Member baru · Budi');
  press('Kirim sekarang');
  await screen.findByText('1 catatan terkirim');
  // The refused sale has one line, 2 × 8,000 = 16,000; the customer adds no amount.
  await screen.findByText(/^Rp 16\.000 belum masuk laporan/);

  press(/Es Teh/);
  const sheet = within(await screen.findByRole('dialog'));
  fireEvent.click(await sheet.findByRole('button', { name: 'Kirim ulang' }));
  await screen.findByText('1 catatan ditolak. Buka untuk melihat sebabnya.');

  fireEvent.click(await screen.findByRole('button', { name: 'Hapus' }));
  fireEvent.click(await screen.findByRole('radio', { name: 'Maya' }));
  // Choosing the manager deletes nothing yet: the sale has to stay in quarantine until the PIN is
  // in and the deletion is confirmed.
  expect(getLists().quarantine).toHaveLength(1);
  for (const digit of '1234') press(digit);
  press('Hapus selamanya');
  await screen.findByText('Semua sudah terkirim');
  // Both lists are compared, so a sale that merely moved back to the queue would fail here.
  expect(getLists()).toEqual({ queue: [], quarantine: [] });
});
