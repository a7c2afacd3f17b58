/*
 * Renders Participants for a full class and lets in the person who waits. The test passes when the
 * message names them and says that no message was sent to them.
 */
import type { KelasSession } from '@meradin/wire/classes/classes';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { ToastHost } from '../kit/toast/ToastHost';
import { SessionContext } from '../session/SessionContext';
import { anAccount, openShop } from '../session/shop.fixture';
import { enterAsOwner } from '../session/staffSession';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { Participants } from './Participants';

const server = await startTillServer();

test('whoever gives a place to somebody who waits reads that nobody has told them', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['jadwal_kelas'] });
  const now = Date.now();
  // Gives a time that many hours from now, with negative ones in the past, so the class lies 20
  // hours ahead whenever the test runs.
  const at = (hours: number) => new Date(now + hours * 3_600_000).toISOString();
  const place = { access: 'drop_in', sessions_left: null };
  // Room for one, and Ani has it, so Budi can get in only beyond the capacity. Only part of a real
  // session is filled in, which is why it is cast.
  const session = {
    id: crypto.randomUUID(),
    outlet_id: shop.outlet.id,
    name: 'Yoga',
    date: at(20).slice(0, 10),
    starts_at: at(20),
    ends_at: at(21),
    status: 'scheduled',
    capacity: 1,
    enrolments: [
      { ...place, id: 'ani', name: 'Ani', status: 'booked', status_at: at(-2) },
      { ...place, id: 'budi', name: 'Budi', status: 'waitlist', status_at: at(-1) },
    ],
  } as unknown as KelasSession;
  // The session of the owner supplies the permissions, and ToastHost stands beside the list so
  // that there is somewhere for the toast to appear.
  renderInTill(
    <SessionContext value={{ session: enterAsOwner(anAccount(shop)), signOutForKitchen: vi.fn() }}>
      <Participants session={session} now={now} columns={1} isPage onChanged={vi.fn()} />
      <ToastHost />
    </SessionContext>,
  );
  fireEvent.click(await screen.findByRole('button', { name: 'Masukkan' }));
  // The toast comes after the tap has been dealt with, so the test waits for it with findByText.
  expect(await screen.findByText(/^Budi dapat tempat\. Tidak ada pesan/)).toBeTruthy();
});
