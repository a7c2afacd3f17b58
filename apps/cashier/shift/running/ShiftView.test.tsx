import { aSale, openTill } from '@meradin/server/testing/bills';
import { act, screen, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { tillMovements } from '../../../server/src/shift/shiftRows';
import { clearAllCaches } from '../../api/clearCaches';
import { setForcedOffline } from '../../api/online/onlineStatus';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner, lockStaff } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ShiftGate } from '../ShiftGate';
import { ShiftView } from './ShiftView';

const server = await startTillServer();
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
  await waitFor(() =>
    expect(moved.textContent).toMatch(/Brankas.*Staf cashier · disetujui Ibu Uji.*50\.000/),
  );
  screen.getByRole('button', { name: 'Gabung atau ambil alih' });
  expect(screen.queryByRole('button', { name: 'Tutup shift' })).toBeNull();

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
  await openTill(shop, 'cashier', 100_000);
  act(() => setForcedOffline(false));
  await screen.findByRole('button', { name: 'Gabung atau ambil alih' });
});
