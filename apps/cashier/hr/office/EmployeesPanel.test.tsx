import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { punches } from '../../../server/src/hr/rows';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { ToastHost } from '../../kit/toast/ToastHost';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { EmployeesPanel } from './EmployeesPanel';

const server = await startTillServer();

test('whoever answers a question that somebody else has just answered hears of it, on the same page', async () => {
  const { shop } = await openShop(server, { modules: ['absensi'] });
  await refreshOutletsCache();
  const outlet_id = shop.outlet.id;
  const hire = async (name: string): Promise<string> => {
    const employee = { client_event_id: crypto.randomUUID(), name, outlet_ids: [outlet_id] };
    return (await shop.owner.post('/v1/employees', employee)).body.id;
  };
  const [, eko] = [await hire('Rani'), await hire('Eko')];
  const { id: punch_id } = shop.db.insert(punches, {
    ...{ client_event_id: crypto.randomUUID(), outlet_id, device_id: shop.device().deviceId, kind: 'in' },
    ...{ happened_at: new Date().toISOString(), employee_id: null, type: 'image/jpeg', picture: null },
    ...{ has_photo: false, queued: true, known_by: 'face', flags: [] },
  });
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <EmployeesPanel />
      <ToastHost />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByTestId('review-unmatched'));
  fireEvent.click(await screen.findByText('Rani', { selector: '[aria-pressed] *' }));
  await shop.owner.post('/v1/attendance/corrections', {
    ...{ client_event_id: crypto.randomUUID(), kind: 'assign', punch_id, employee_id: eko, reason: 'Lupa' },
  });
  fireEvent.click(screen.getByText('Simpan'));
  await screen.findByText(/sudah dibereskan di perangkat lain/);
  await screen.findByText('Tidak ada yang perlu dicek.');
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Perlu dicek');
});
