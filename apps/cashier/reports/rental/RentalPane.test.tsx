import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { RentalPane } from './RentalPane';

const server = await startTillServer();

test('a part with nothing to tell still leads to the others', async () => {
  const { shop } = await openShop(server);
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <RentalPane />
    </SessionContext>,
  );
  await screen.findByText('Belum ada sewa yang dibayar.');
  fireEvent.click(screen.getByRole('button', { name: 'Booking' }));
  await screen.findByText('Tidak ada booking di hari-hari ini.');
  fireEvent.click(screen.getByRole('button', { name: 'Perlu dicek' }));
  expect(await screen.findByText('Tidak ada sewa yang diubah atau dibatalkan.')).toBeTruthy();
});
