import { fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { getPairing } from '../../api/device/pairing';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner, getStaffSession, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { OpenShiftOrUnsupported } from './OpenShiftOrUnsupported';

const server = await startTillServer();

test('an outlet that no till serves lets the owner take the device to another one', async () => {
  const { shop } = await openShop(server);
  const kemang = shop.db.insert(outlets, { name: 'Kemang', vertical: 'fnb' });
  enterAsOwner(anAccount(shop));
  // As a newer server may call it.
  const hotel = { ...shop.outlet, vertical: 'hotel' as 'fnb' };
  await saveCachedOutlets([hotel, kemang as typeof hotel]);
  renderInTill(
    <OpenShiftOrUnsupported pairing={getPairing()!} session={getStaffSession()!} onLock={vi.fn()} />,
  );
  fireEvent.click(await screen.findByTestId('unsupported-outlet-switch'));
  fireEvent.click(await screen.findByRole('button', { name: /Kemang/ }));
  await waitFor(() => expect(getPairing()?.outletId).toBe(kemang.id));
  await lockStaff();
});
