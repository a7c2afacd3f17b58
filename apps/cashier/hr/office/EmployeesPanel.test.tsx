/*
 * Tests the employees panel against a till server, with answers and pictures arriving from
 * elsewhere while it is on the screen. A helper opens a shop, hires two people, inserts pictures
 * that match nobody and renders the panel as the owner. Each test then changes the server's data
 * behind the panel's back and checks what the panel shows afterwards.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { Dimensions } from 'react-native';
import { expect, test, vi } from 'vitest';
import { punches } from '../../../server/src/hr/rows';
import { refreshOutletsCache } from '../../api/outlet/outlets';
import { emitStreamSignal } from '../../api/stream/streamSignals';
import { ToastHost } from '../../kit/toast/ToastHost';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, openShop } from '../../session/shop.fixture';
import { enterAsOwner } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { EmployeesPanel } from './EmployeesPanel';

/**
 * Shared by the tests here; each opens a shop on it for itself.
 */
const server = await startTillServer();

/** A shop with two people, and pictures of one of them that nobody knew, on its owner's screen. */
async function openUnknown(pictures: number) {
  const { shop } = await openShop(server, { modules: ['absensi'] });
  await refreshOutletsCache();
  const outlet_id = shop.outlet.id;
  const hire = async (name: string): Promise<string> => {
    const employee = { client_event_id: crypto.randomUUID(), name, outlet_ids: [outlet_id] };
    return (await shop.owner.post('/v1/employees', employee)).body.id;
  };
  // Hired one after the other. Only Eko's id is needed, since the tests pick Rani on the screen
  // and the other device chooses Eko.
  const [, eko] = [await hire('Rani'), await hire('Eko')];
  // Goes straight into the table, not through the API, and with no employee, which makes it a
  // question for review.
  const comeUnknown = (minutesAgo: number) =>
    shop.db.insert(punches, {
      client_event_id: crypto.randomUUID(),
      outlet_id,
      device_id: shop.device().deviceId,
      kind: 'in',
      happened_at: new Date(Date.now() - minutesAgo * 60_000).toISOString(),
      employee_id: null,
      type: 'image/jpeg',
      picture: null,
      has_photo: false,
      queued: true,
      known_by: 'face',
      flags: [],
    }).id;
  // `ids[0]` is one minute old and `ids[1]` two, so the first id is the newest and belongs to the
  // card at the top.
  const ids = Array.from({ length: pictures }, (_, at) => comeUnknown(at + 1));
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <EmployeesPanel />
      <ToastHost />
    </SessionContext>,
  );
  // Answers a question through the API while the rendered panel still shows it as open.
  const settleElsewhere = (punch_id: string) =>
    shop.owner.post('/v1/attendance/corrections', {
      client_event_id: crypto.randomUUID(),
      kind: 'assign',
      punch_id,
      employee_id: eko,
      reason: 'Lupa',
    });
  return { ids, settleElsewhere, comeUnknown };
}

test('whoever answers a question that somebody else has just answered hears of it, on the same page', async () => {
  const { ids, settleElsewhere } = await openUnknown(1);
  fireEvent.click(await screen.findByTestId('review-unmatched'));
  fireEvent.click(await screen.findByText('Rani', { selector: '[aria-pressed] *' }));
  // Has to finish before Simpan is pressed, or the panel's own answer could arrive first.
  await settleElsewhere(ids[0]!);
  fireEvent.click(screen.getByText('Simpan'));
  await screen.findByText(/sudah dibereskan di perangkat lain/);
  await screen.findByText('Tidak ada yang perlu dicek.');
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('Perlu dicek');
});

test('a question that somebody else has answered makes no room for the next, which a press would answer', async () => {
  // A window of 1280 is past the 1000 from which the pane stands beside the list, so a question
  // opens by itself here.
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { ids, settleElsewhere } = await openUnknown(2);
  const [first] = await screen.findAllByTestId('review-unmatched');
  fireEvent.click(first!);
  fireEvent.click(await screen.findByText('Rani', { selector: '[aria-pressed] *' }));
  await settleElsewhere(ids[0]!);
  fireEvent.click(screen.getByText('Simpan'));
  await screen.findByText(/sudah dibereskan di perangkat lain/);
  await waitFor(() => expect(screen.getAllByTestId('review-unmatched')).toHaveLength(1));
  // The second question is still in the list, yet no pane for it has taken the place of the first,
  // where another press on Simpan would land.
  expect(screen.queryByText('Simpan')).toBeNull();
});

test('the question that opened by itself stays when a newer one comes before it', async () => {
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 1280, height: 800, scale: 1, fontScale: 1 });
  const { comeUnknown } = await openUnknown(1);
  fireEvent.click(await screen.findByText('Rani', { selector: '[aria-pressed] *' }));
  // Newer than the one already open, so it goes on top of the list.
  comeUnknown(0);
  emitStreamSignal('', { kind: 'attendance_changed' });
  const cards = await waitFor(() => {
    const all = screen.getAllByTestId('review-unmatched');
    expect(all).toHaveLength(2);
    return all;
  });
  // The new card is first and not pressed; the old one has moved to second place and is still
  // open.
  expect(cards.map((card) => card.getAttribute('aria-pressed'))).toEqual(['false', 'true']);
  // Rani is still chosen, so the pane was kept and not mounted afresh.
  expect(screen.getByText('Rani', { selector: '[aria-pressed=true] *' })).toBeTruthy();
});
