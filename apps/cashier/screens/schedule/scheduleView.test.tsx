/*
 * Checks how the schedule view picks its tab: by the outlet's modules, by hand, and by a booking
 * begun elsewhere. Two tiny tabs are passed in place of the usual ones, so the tests are about the
 * choosing alone. The booking draft lives outside the view, so it outlasts an unmount.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { outlets } from '../../../server/src/outlet/outlets';
import { saveCachedOutlets } from '../../api/outlet/outlets';
import { dropBooking, startBooking } from '../../booking/newBooking/bookingDraft';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SessionContext } from '../../session/SessionContext';
import { openShop } from '../../session/shop.fixture';
import { signInWith } from '../../session/signInWith';
import { getStaffSession } from '../../session/staffSession';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { ScheduleView } from './ScheduleView';
import type { ScheduleTab } from './scheduleTabs';

const server = await startTillServer();

/**
 * The counter shows whether the tab was kept: if switching had unmounted it, it would be back at
 * Hari 1.
 */
function Appointments() {
  const [day, setDay] = useState(1);
  const label = `Hari ${day}`;
  return <GhostButton onPress={() => setDay(day + 1)}>{label}</GhostButton>;
}
/**
 * Both ask for the same right, so the modules alone decide which are shown.
 */
const tabs: ScheduleTab[] = [
  { key: 'booking', module: 'booking', needs: 'booking.view', component: Appointments },
  { key: 'kelas', module: 'jadwal_kelas', needs: 'booking.view', component: () => 'Yoga 07.00' },
];

async function open(modules: string[]) {
  const { shop, person } = await openShop(server);
  await saveCachedOutlets([shop.db.update(outlets, shop.outlet.id, { modules })]);
  await signInWith(person, '1234');
  return draw();
}

/**
 * Apart from open, so that a test can draw the view again with the same shop and session.
 */
const draw = () =>
  renderInTill(
    <SessionContext value={{ session: getStaffSession()!, signOutForKitchen: async () => {} }}>
      <ScheduleView tabs={tabs} />
    </SessionContext>,
  );

test('an outlet with appointments and classes has a tab for each, and both stay as they were left', async () => {
  await open(['booking', 'jadwal_kelas']);
  fireEvent.click(await screen.findByRole('tab', { name: 'Booking' }));
  fireEvent.click(screen.getByText('Hari 1'));
  fireEvent.click(screen.getByRole('tab', { name: 'Kelas' }));
  fireEvent.click(screen.getByRole('tab', { name: 'Booking' }));
  screen.getByText('Hari 2');
});

test('where there is only one of them nobody has to choose', async () => {
  await open(['jadwal_kelas']);
  await screen.findByText('Yoga 07.00');
  expect(screen.queryByRole('tab')).toBeNull();
});

test('a booking that is begun elsewhere opens its tab, each time, until it is left', async () => {
  const request = { date: '2027-01-04', siteRequestId: 'web-1', name: 'Wati' };
  const isOpen = (name: string) => expect(screen.getByRole('tab', { name, selected: true })).toBeTruthy();
  const { unmount } = await open(['booking', 'jadwal_kelas']);
  // With nothing chosen the last tab is current.
  await screen.findByRole('tab', { name: 'Kelas', selected: true });
  act(() => startBooking(request));
  isOpen('Booking');
  fireEvent.click(screen.getByRole('tab', { name: 'Kelas' }));
  isOpen('Kelas');
  // The same request again, but on a new paper, which is what the view compares; the press on
  // Kelas holds only until then.
  act(() => startBooking(request));
  isOpen('Booking');
  unmount();
  // Eleven minutes on, the draft no longer counts as in hand, so the new view falls back to its
  // last tab.
  vi.setSystemTime(Date.now() + 11 * 60_000);
  draw();
  isOpen('Kelas');
  // The draft would otherwise outlive this test.
  act(() => dropBooking());
});
