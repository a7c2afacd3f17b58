import { randomUUID } from 'node:crypto';
import { expect, test, vi } from 'vitest';
import { aCustomer, aPlan } from '../../server/src/membership/gym.fixture';
import { saveCachedOutlets } from '../api/outlet/outlets';
import { emitStreamSignal } from '../api/stream/streamSignals';
import { doorClasses } from '../membership/door/doorClasses';
import { openShop } from '../session/shop.fixture';
import { startTillServer } from '../testing/startTillServer';
import { startClasses } from './startClasses';

const server = await startTillServer();

test('the door knows who was given a place on another device, though nobody has opened the timetable', async () => {
  // A Wednesday, 10.00 in Jakarta.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-06T03:00:00Z') });
  const { shop } = await openShop(server, {
    vertical: 'service',
    modules: ['jadwal_kelas'],
    utc_offset_min: 420,
  });
  await saveCachedOutlets([shop.outlet]);
  startClasses();
  const outlet_id = shop.outlet.id;
  await shop.owner.post('/v1/class-templates', {
    outlet_id,
    name: 'SD Rabu',
    class_item_id: aPlan(shop.db, { billing: 'monthly_due' }).id,
    instructor_staff_id: null,
    weekdays: [3],
    start_min: 630,
    duration_min: 60,
    capacity: 8,
    room_label: '',
    promotes: false,
    late_cancel_min: 0,
    no_show_paket: 'keep',
    late_cancel_paket: 'keep',
    trial_allowed: true,
  });
  const today = '2027-01-06';
  const { body } = await shop.owner.get(
    `/v1/class-sessions?outlet_id=${outlet_id}&from=${today}&to=${today}`,
  );
  const gilang = aCustomer(shop.db, 'Gilang');
  const naya = aCustomer(shop.db, 'Naya');
  for (const [customer_id, access] of [
    [gilang, 'drop_in'],
    [naya, 'trial'],
  ]) {
    await shop.owner.post(`/v1/class-sessions/${body.sessions[0].id}/enrolments`, {
      id: randomUUID(),
      customer_id,
      access,
      at: new Date().toISOString(),
      client_event_id: randomUUID(),
    });
  }
  emitStreamSignal(outlet_id, { kind: 'kelas_changed' });
  const classOf = (id: string) => doorClasses.get()?.(id, Date.now());
  await vi.waitFor(() => expect(classOf(gilang)).toMatchObject({ name: 'SD Rabu', isPaid: false }));
  expect(classOf(naya)).toMatchObject({ isPaid: true });
});
