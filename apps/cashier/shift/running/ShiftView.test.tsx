/*
 * Runs the shift view against a till server in three situations: an owner who looks at another
 * till's shift, a till that comes back online, and a cashier who counts blind. The first two mount
 * it behind the ShiftGate through showTo; the third hands the shift in by context and adds the
 * hosts in which its sheets open. The first and the last also ask the server afterwards, as the
 * screen alone wouldn't show what was stored.
 */
import { aSale, openTill } from '@meradin/server/testing/bills';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { shifts, tillMovements } from '../../../server/src/shift/shiftRows';
import { clearAllCaches } from '../../api/clearCaches';
import { getPairedDeviceId } from '../../api/http/pairedDevice';
import { setForcedOffline } from '../../api/online/onlineStatus';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { enterAsOwner, getStaffSession, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { HandoverHost } from '../handover/HandoverReportSheet';
import { DrawerHost } from '../movements/DrawerHost';
import { ShiftContext } from '../ShiftContext';
import { ShiftGate } from '../ShiftGate';
import { ShiftView } from './ShiftView';

const server = await startTillServer();
// The caches and the staff session live outside the rendered tree, so unmounting wouldn't keep
// them from the next test.
afterEach(async () => {
  await clearAllCaches();
  await lockStaff();
});

const showTo = (shop: Parameters<typeof anAccount>[0]) =>
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <ShiftGate>
        <ShiftView />
      </ShiftGate>
    </SessionContext>,
  );

test('an owner reads the shift of another till without joining it, and what left its drawer', async () => {
  const { shop } = await openShop(server);
  const till = await openTill(shop, 'cashier', 100_000);
  await till.post('/v1/sales', aSale(shop.outlet.id));
  // Written straight into the database, with the owner as the one who approved it: that is the
  // name the list must show after the cashier's.
  shop.db.insert(tillMovements, {
    shift_id: till.shiftId,
    type: 'drop',
    reason: 'Brankas',
    amount: 50_000,
    actor_user_id: till.user.id,
    manager_override_user_id: shop.owner.user.id,
  });
  showTo(shop);
  const moved = await screen.findByRole('group', { name: 'Keluar masuk uang shift ini' });
  await screen.findByText('78.000');
  // The group can be there before its rows are, so its text is asked for again until it fits.
  await waitFor(() =>
    expect(moved.textContent).toMatch(/Brankas.*Staf cashier · disetujui Ibu Uji.*50\.000/),
  );
  screen.getByRole('button', { name: 'Gabung atau ambil alih' });
  expect(screen.queryByRole('button', { name: 'Tutup shift' })).toBeNull();

  // Still one device: the owner's look at the shift didn't join it.
  const running = (await shop.owner.get(`/v1/shifts/running?outlet_id=${shop.outlet.id}`)).body.shift;
  expect(running.device_count).toBe(1);
  await till.post(`/v1/shifts/${till.shiftId}/close`, {
    client_event_id: crypto.randomUUID(),
    counted_cash: 78_000,
    closed_by_user_id: till.user.id,
  });
});

test('a till that was offline shows the shift that another has opened meanwhile', async () => {
  const { shop } = await openShop(server);
  setForcedOffline(true);
  showTo(shop);
  await screen.findByText('Belum ada shift');
  // Opened at the server while the view is already mounted and offline. Nothing is mounted anew
  // afterwards, so the view has to find the shift by itself.
  await openTill(shop, 'cashier', 100_000);
  act(() => setForcedOffline(false));
  await screen.findByRole('button', { name: 'Gabung atau ambil alih' });
});

test('whoever counts blind puts the float right, and reads that a slip hands nothing over', async () => {
  const { shop, person } = await openShop(server, { cash_count_blind: true });
  await refreshOutletsCache();
  await signInWith(person, '1234');
  // Opened for this very device and person. The float of 20 000 is what gets corrected to 200 000
  // below.
  const { body: shift } = await shop.owner.post('/v1/shifts', {
    client_event_id: crypto.randomUUID(),
    outlet_id: shop.outlet.id,
    device_id: getPairedDeviceId(),
    cashier_user_id: person.id,
    opening_float: 20_000,
  });
  // The buttons in the view only call showHandover and openDrawerSheet; without the two hosts
  // nothing would open.
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: vi.fn() }}>
      <ShiftContext value={{ shift, shiftPendingSync: false, closeAndExit: () => {} }}>
        <ShiftView />
        <DrawerHost />
        <HandoverHost />
      </ShiftContext>
    </SessionContext>,
  );
  const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
  await press('Slip serah terima');
  await screen.findByText(`Laci ini masih atas nama ${shift.cashier_name} sampai shift ditutup`);
  await press('Kembali');
  await press('Perbaiki');
  // Typed key by key, with 000 as one key: 2, 20, 200, 200 000.
  for (const key of ['2', '0', '0', '000']) await press(key);
  fireEvent.click(await screen.findByTestId('save-float'));
  await screen.findByText('Modal awal jadi Rp 200.000');
  expect(shop.db.get(shifts, shift.id)).toMatchObject({ opening_float: 200_000 });
});
