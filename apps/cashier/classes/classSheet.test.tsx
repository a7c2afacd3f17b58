/*
 * Renders ClassSheet against a test server and checks the note about participants who have paid:
 * absent at first, shown with the right count once another teacher is tapped.
 */
import type { KelasSession } from '@meradin/wire/classes/classes';
import { fireEvent, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { addPeople } from '../../server/src/sample/barber/people';
import { serviceStaff } from '../../server/src/service/serviceStaff';
import { refreshOutletsCache } from '../api/outlet/outlets';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { ClassSheet } from './ClassSheet';

const server = await startTillServer();

test('whoever gives a class to somebody else reads that those who have paid stay with the first teacher', async () => {
  const { shop } = await openShop(server, { vertical: 'service', modules: ['jadwal_kelas'] });
  // Puts the sample staff into the new shop, among them the two teachers that the test needs. It
  // has to come before Andi is looked up.
  addPeople({ ...shop, owner: shop.owner.user, now: new Date() });
  await refreshOutletsCache();
  const andi = shop.db.first(serviceStaff, { name: 'Andi' });
  // Only the first place may count: the second has an order but is cancelled, the third is booked
  // without an order. Hence the 1 in the expected text.
  const places = [
    { status: 'booked', order_id: 'joko' },
    { status: 'cancelled', order_id: 'ani' },
    { status: 'booked', order_id: null },
  ];
  const session = {
    id: 'yoga',
    name: 'Yoga',
    capacity: 8,
    instructor_staff_id: andi!.id,
    enrolments: places,
  };
  renderInTill(
    <ClassSheet session={session as unknown as KelasSession} onChanged={vi.fn()} onClose={vi.fn()} />,
  );
  const budi = await screen.findByText(/^Budi S/);
  // queryByText gives null where getByText would throw, so absence can be checked. The last line
  // needs no expect, as getByText fails the test by itself.
  expect(screen.queryByText(/peserta yang sudah bayar/)).toBeNull();
  fireEvent.click(budi);
  screen.getByText(/^Untuk 1 peserta yang sudah bayar/);
});
