import { afterAll, expect, test } from 'vitest';
import { type BookingRow, type ReservationRow, reservations, serviceBookings } from '../booking/rows.ts';
import { type ItemRow, items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';
import type { NewRow } from '../core/store/table.ts';
import { loyaltyPrograms, movePoints } from '../customers/pointMoves.ts';
import { aCustomer } from '../membership/gym.fixture.ts';
import { stampMoves } from '../packs/stamps.ts';
import { startTestServer } from '../testing/startTestServer.ts';

const server = await startTestServer();
afterAll(() => server.close());

const HOUR = 3_600_000;
const later = (hours: number) => new Date(Date.now() + hours * HOUR).toISOString();

/** On a Wednesday to come, by Jakarta's clock. */
function wednesdayAt(hour: number): string {
  const day = new Date(Date.now() + 7 * 24 * HOUR);
  day.setUTCDate(day.getUTCDate() + ((3 - day.getUTCDay() + 7) % 7));
  return new Date(
    Date.UTC(day.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate(), hour - 7),
  ).toISOString();
}

const reserve = (db: Db, outlet_id: string, contact_name: string, more: object) =>
  db.insert(reservations, {
    outlet_id,
    contact_name,
    party_size: 2,
    status: 'booked',
    reserved_for: later(5),
    ...more,
  } as NewRow<ReservationRow>);

test('whoever takes something away hears which customers count on it', async () => {
  const { db, outlet, owner } = await server.business({
    outlet: { vertical: 'service', utc_offset_min: 420 },
  });
  const who = async (needed: string, key: string) =>
    (await owner.get(`/v1/outlets/${outlet.id}/counts-on?needed=${needed}&key=${key}`)).body;

  reserve(db, outlet.id, 'Pak Enam', { table_id: 'unit-6', rental_package_id: 'vip', dp_paid: 50_000 });
  reserve(db, outlet.id, 'Bu Wati', { table_id: 'unit-7', rental_package_id: 'vip' });
  reserve(db, outlet.id, 'Nia', { table_id: 'unit-6', status: 'cancelled' });
  reserve(db, outlet.id, 'Tono', { table_id: 'unit-6', reserved_for: later(-50) });
  expect(await who('unit', 'unit-6')).toMatchObject({ count: 1, held_minor: 50_000, names: ['Pak Enam'] });
  expect(await who('rental_package', 'vip')).toMatchObject({ count: 2, names: ['Pak Enam', 'Bu Wati'] });
  expect(await who('unit', 'unit-8')).toMatchObject({ count: 0 });
  expect(await who('module', '__proto__')).toMatchObject({ count: 0 });

  const visit = {
    outlet_id: outlet.id,
    status: 'booked',
    lines: [],
    bill_ids: [],
    starts_at: wednesdayAt(18),
  };
  const evening = { ...visit, ends_at: wednesdayAt(19), contact_name: 'Sari' };
  db.insert(serviceBookings, evening as unknown as NewRow<BookingRow>);
  const cut = db.insert(items, { name_localized: { 'id-ID': 'Potong' } } as unknown as NewRow<ItemRow>).id;
  for (const hour of [10, 12]) {
    const booked = {
      starts_at: wednesdayAt(hour),
      ends_at: wednesdayAt(hour + 1),
      lines: [{ item_id: cut }],
    };
    db.insert(serviceBookings, { ...evening, ...booked } as unknown as NewRow<BookingRow>);
  }
  const { promised_to } = (await owner.get(`/v1/items/${cut}/usage`)).body;
  expect(promised_to).toEqual({ count: 1, names: ['Sari'] });
  expect(await who('booking_hours', '3.540.1140')).toMatchObject({ count: 0 });
  for (const hours of ['3.540.1110', '3.1110.1200', '3.0.0']) {
    expect(await who('booking_hours', hours)).toMatchObject({ count: 1, names: ['Sari'] });
  }
  expect(await who('booking_hours', '4.0.0')).toMatchObject({ count: 0 });

  const ayu = aCustomer(db, 'Ayu');
  db.insert(loyaltyPrograms, {
    is_active: true,
    archived_at: null,
    earn_rate: { points: 1, per_amount: 10_000 },
    redeem_rate: { points: 1, discount_amount: 100 },
    min_redemption_points: 0,
  });
  const by = { actor_user_id: owner.user.id, created_at: later(0) };
  movePoints(db, { customer_id: ayu, kind: 'granted', points: 624, ...by });
  expect(await who('points', '')).toMatchObject({ count: 1, held_minor: 62_400 });

  expect(await who('module', 'kartu_stempel')).toMatchObject({ count: 0 });
  db.insert(stampMoves, { customer_id: ayu, kind: 'visit', stamps: 3, at: later(0) });
  expect(await who('module', 'kartu_stempel')).toMatchObject({ count: 1 });
});
