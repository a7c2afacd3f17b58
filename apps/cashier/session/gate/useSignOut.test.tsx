/*
 * Runs the sign-out hook against a test server whose connection is cut, so that whatever is queued
 * stays unsent. One test goes through the sheets as a user would, the other checks how unsent
 * entries are counted.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { aNote } from '../../api/outbox/outbox.fixture';
import { ownUnsentCount } from '../../api/outbox/queue/counts';
import { enqueue } from '../../api/outbox/queue/queue';
import { queueReceiptLink } from '../../api/payment/receiptLinks';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { cutConnection, openShop } from '../shop.fixture';
import { useSignOut } from './useSignOut';

const server = await startTillServer();

/**
 * A hook can't be clicked, so this draws its button and its sheets together.
 */
function Profile() {
  const { signOut, sheets } = useSignOut('till');
  return (
    <>
      <PrimaryCta label="Keluar" onPress={signOut} />
      {sheets}
    </>
  );
}

test('whoever wants to send first, and has no connection, hears that it didn’t work', async () => {
  await openShop(server);
  cutConnection(server);
  // The queued note is what blocks the sign-out and brings up the sheet with the count of one.
  await enqueue(aNote('a'));
  renderInTill(<Profile />);
  fireEvent.click(screen.getByRole('button', { name: 'Keluar' }));
  await screen.findByText('1 data belum terkirim');
  fireEvent.click(screen.getByRole('button', { name: 'Kirim dulu, lalu keluar' }));
  await screen.findByText('Belum berhasil. Coba lagi.');
});

test('one sale that waits is one, whatever goes along with it, and its companion alone still counts', async () => {
  await openShop(server);
  cutConnection(server);
  await queueReceiptLink('token', 'order-1');
  expect(await ownUnsentCount()).toBe(1);
  // The receipt link alone made one; with a note beside it the count stays at one, not two.
  await enqueue(aNote('b'));
  expect(await ownUnsentCount()).toBe(1);
});
