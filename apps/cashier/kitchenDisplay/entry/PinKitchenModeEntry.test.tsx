import { fireEvent, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { getPairing } from '../../api/device/pairing';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { newClientEventId } from '../../api/write/clientEventId';
import { openShop } from '../../session/shop.fixture';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PinKitchenModeEntry } from './PinKitchenModeEntry';

const server = await startTillServer();

test('whoever shows the right PIN reads why the tablet can’t go to the kitchen yet', async () => {
  const { shop, person } = await openShop(server);
  await shop.owner.post('/v1/shifts', {
    client_event_id: newClientEventId(),
    outlet_id: shop.outlet.id,
    device_id: getPairing()!.deviceId,
    cashier_user_id: person.userId,
    opening_float: 0,
  });
  await saveCachedOutlets([shop.outlet]);
  await shop.staff('manager', { display_name: 'Maya' });
  renderInTill(<PinKitchenModeEntry />);
  fireEvent.click(await screen.findByRole('button', { name: 'Jadikan layar dapur' }));
  fireEvent.click(await screen.findByText('Maya'));
  for (const digit of '1234') {
    fireEvent.click(screen.getByRole('button', { name: digit }));
    await new Promise((resolve) => setTimeout(resolve, 60));
  }
  fireEvent.click(screen.getAllByRole('button', { name: 'Jadikan layar dapur' }).at(-1)!);
  await screen.findByText(/^Shift di tablet ini masih terbuka/);
  expect(screen.queryByText(/Belum bisa disetujui/)).toBeNull();
});
