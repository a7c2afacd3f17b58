/*
 * Checks the profile menu from its parts up to the phone's profile page: where the menu is placed,
 * how long a shift has run, which rows it shows, when the till may be locked, and what stands
 * under the person's name. The first two tests call plain functions with fixed numbers. The others
 * draw components and read the Indonesian texts; the phone page gets its session and shift through
 * contexts. The lock test also needs a shop on the test server, as it depends on the connection
 * and the cached PINs.
 */
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { Shift } from '../../api/shift/shifts';
import { ProfileMenu } from '../../session/account/ProfileMenu';
import { profileMenuFrame } from '../../session/account/profileMenuFrame';
import { profileShiftSince } from '../../session/account/profileShiftSince';
import { cachePinInBackground, listCachedStaff } from '../../session/pinCache';
import { SessionContext } from '../../session/SessionContext';
import { anAccount, cutConnection, openShop } from '../../session/shop.fixture';
import { enterAsOwner, getStaffSession } from '../../session/staffSession';
import type { StaffPinSession } from '../../session/types';
import { ShiftContext } from '../../shift/ShiftContext';
import { renderInTill } from '../../testing/renderInTill';
import { startTillServer } from '../../testing/startTillServer';
import { PhoneProfile } from './PhoneProfile';

const server = await startTillServer();

const button = { x: 1000, y: 10, width: 200, height: 44 };
const tablet = { width: 1280, height: 800 };

// The first frame starts 8 below the button, 10 + 44 + 8 = 62, and ends with it on the right, 1280
// − (1000 + 200) = 80. With 16 left free below, 800 − 62 − 16 gives 722. In the low window the
// height stays at 120, so the top moves up to 300 − 16 − 120 = 164.
test.each([
  ['below its button', button, tablet, { top: 62, right: 80, maxHeight: 722 }],
  ['without a button', null, tablet, { top: 91, right: 15, maxHeight: 693 }],
  ['for a button outside the window', { ...button, x: 1200 }, tablet, { top: 91, right: 15 }],
  ['in a low window', { ...button, y: 250 }, { width: 1280, height: 300 }, { top: 164, maxHeight: 120 }],
  ['in a narrow window', { ...button, x: 0 }, { width: 390, height: 844 }, { right: 66 }],
])('the menu opens %s', (_where, anchor, window, frame) => {
  expect(profileMenuFrame(anchor, window, { top: 24, right: 0 })).toMatchObject(frame);
});

test('a clock that runs behind the server’s shows no shift from the future', () => {
  const openedAt = '2026-03-02T01:00:00Z';
  const since = (minutes: number) =>
    profileShiftSince(openedAt, Date.parse(openedAt) + minutes * 60_000, 'id-ID');
  // 125.9 minutes are cut to 125, which is 2 hours and 5 minutes; the rest is not rounded up.
  expect(since(125.9)).toMatchObject({ h: 2, m: 5 });
  expect(since(-3)).toMatchObject({ h: 0, m: 0 });
  // A time that can't be parsed gives null instead of hours that are not numbers.
  expect(profileShiftSince('soon', 0, 'id-ID')).toBeNull();
});

test('the menu offers only what the till can do now, and closes with the choice', () => {
  const [onSignOut, onClose] = [vi.fn(), vi.fn()];
  renderInTill(
    <ProfileMenu
      person={{ name: 'Sari', role: 'Kasir', place: '' }}
      anchor={button}
      actions={{ onSignOut }}
      onClose={onClose}
    />,
  );
  screen.getByText('Kasir');
  expect(screen.queryByText('Perangkat ini')).toBeNull();
  fireEvent.click(screen.getByRole('button', { name: 'Keluar dari akun' }));
  expect(onSignOut).toHaveBeenCalledOnce();
  expect(onClose).toHaveBeenCalledOnce();
});

test('nobody locks a till that no PIN opens again while there is no connection', async () => {
  const { shop, person } = await openShop(server);
  const session = enterAsOwner(anAccount(shop));
  cutConnection(server);
  renderInTill(
    <SessionContext value={{ session, signOutForKitchen: vi.fn() }}>
      <ShiftContext value={{ shift: null, shiftPendingSync: false, closeAndExit: vi.fn() }}>
        <PhoneProfile />
      </ShiftContext>
    </SessionContext>,
  );
  const lock = async () => {
    fireEvent.click(screen.getByRole('button', { name: new RegExp(session.staffName) }));
    fireEvent.click(await screen.findByRole('button', { name: 'Ganti kasir' }));
  };
  await lock();
  await screen.findByText(/Belum ada yang pernah masuk dengan PIN/);
  // The session is read after the hint has shown, so the refused lock has already run its course.
  expect(getStaffSession()).not.toBeNull();
  // The PIN is stored in the background, so the list is polled until it has one entry; a lock
  // pressed earlier could still be refused.
  cachePinInBackground({ staffId: person.id, staffName: 'Sari', staffRole: 'Kasir', pin: '1234' });
  await vi.waitFor(async () => expect(await listCachedStaff()).toHaveLength(1));
  await lock();
  await vi.waitFor(() => expect(getStaffSession()).toBeNull());
});

test.each([
  ['on a colleague’s shift reads whose it is', 'rani', 'Shift Bu Rani'],
  ['on their own reads what they are', 'sari', 'Kasir'],
])('whoever takes money %s', (_, cashier_user_id, below) => {
  // Only a few fields are filled, hence the casts below. The ids decide: 'rani' differs from
  // 'sari', so the shift's cashier is named, shortened from Bu Rani Puspita to Bu Rani.
  const staff = { staffId: 'sari', staffName: 'Sari', role: 'Kasir', roleKey: 'cashier' };
  const shift = { id: '1', cashier_user_id, cashier_name: 'Bu Rani Puspita' };
  renderInTill(
    <SessionContext value={{ session: staff as StaffPinSession, signOutForKitchen: vi.fn() }}>
      <ShiftContext value={{ shift: shift as Shift, shiftPendingSync: false, closeAndExit: vi.fn() }}>
        <PhoneProfile />
      </ShiftContext>
    </SessionContext>,
  );
  screen.getByRole('button', { name: `Sari, ${below}` });
});
